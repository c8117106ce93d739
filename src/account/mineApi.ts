import { activityApi } from './activity/activityApi'
import { notificationApi } from './activity/notificationApi'
import { feedbackApi } from './feedback/feedbackApi'
import { entitlementApi } from './membership/entitlementApi'
import { pointsReads } from './points/pointsApi'
import { accountApi } from './profile/accountApi'
import { paymentPasswordApi } from './security/paymentPasswordApi'
import { securityApi } from './security/securityApi'
import { walletApi } from './wallet/walletApi'

/** All calls about one's own account in one service. Pages use that of their subject, so a call here may have no user. */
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
