import { type PageTable, page } from '@/core/navigation/pageTable'
import { coolingOffTime } from './accountDeletion'

const practitioner = { visitor: '13800000002' }

export const pages: PageTable = {
  'pkg-mine/settings/index': page(() => import('./pages/settings/SettingsPage.vue')),
  'pkg-mine/security/index': page(() => import('./pages/SecurityPage.vue'), practitioner),
  'pkg-mine/change-password/index': page(() => import('./pages/ChangePasswordPage.vue')),
  'pkg-mine/change-phone/index': page(() => import('./pages/ChangePhonePage.vue')),
  'pkg-mine/payment-password/index': page(
    () => import('./pages/payment-password/PaymentPasswordPage.vue'),
    practitioner,
  ),
  'pkg-mine/bind-accounts/index': page(() => import('./pages/linked-accounts/LinkedAccountsPage.vue')),
  'pkg-mine/privacy-authorization/index': page(() => import('./pages/PermissionsPage.vue')),
  'pkg-mine/blacklist/index': page(() => import('./pages/BlacklistPage.vue'), { visitor: '13800000005' }),
  'pkg-mine/data-export/index': page(() => import('./pages/DataExportPage.vue')),
  'pkg-mine/delete-account/index': page(() => import('./pages/deletion/DeleteAccountPage.vue')),
  'pkg-mine/delete-account-result/index': page(() => import('./pages/deletion/DeletionResultPage.vue'), {
    query: `status=pending&expire=${new Date(Date.now() + coolingOffTime).toISOString()}`,
  }),
}
