import { activityApi } from './activity/activityApi'
import { notificationApi } from './activity/notificationApi'
import { feedbackApi } from './feedback/feedbackApi'
import { entitlementApi } from './membership/entitlementApi'
import { pointsReads } from './points/pointsApi'
import { accountApi } from './profile/accountApi'
import { paymentPasswordApi } from './security/paymentPasswordApi'
import { securityApi } from './security/securityApi'
import { walletApi } from './wallet/walletApi'

/** All calls about one's own account, for other areas. The account's own pages use the service of their subject. */
export const mineApi = {
  ...accountApi,
  ...securityApi,
  ...paymentPasswordApi,
  ...activityApi,
  ...notificationApi,
  ...pointsReads,
  ...entitlementApi,
  ...feedbackApi,
  ...walletApi,
}
