import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-merchant/join/index': page(() => import('./pages/join/JoinPage.vue')),
  'pkg-merchant/apply/index': page(() => import('./pages/apply/ApplyPage.vue')),
  'pkg-merchant/application-status/index': page(() => import('./pages/StatusPage.vue'), {
    visitor: '13800000008',
  }),
  'pkg-merchant/sign-agreement/index': page(() => import('./pages/AgreementPage.vue'), {
    visitor: '13800000008',
  }),
  'pkg-merchant/pay-deposit/index': page(() => import('./pages/DepositPage.vue'), { visitor: '13800000008' }),
  'pkg-merchant/terms/index': page(() => import('./pages/TermsPage.vue')),
}
