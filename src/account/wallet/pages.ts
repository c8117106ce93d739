import { type PageTable, page } from '@/core/navigation/pageTable'

const teacher = { visitor: '13800000002' }

export const pages: PageTable = {
  'pkg-mine/wallet/index': page(() => import('./pages/wallet/WalletPage.vue')),
  'pkg-mine/wallet/recharge': page(() => import('./pages/recharge/RechargePage.vue')),
  'pkg-mine/wallet/transactions': page(() => import('./pages/TransactionsPage.vue')),
  'pkg-mine/wallet/withdraw': page(() => import('./pages/withdraw/WithdrawPage.vue'), teacher),
  'pkg-mine/wallet/withdraw-records': page(() => import('./pages/WithdrawalsPage.vue'), teacher),
}
