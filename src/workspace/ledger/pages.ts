import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-workspace/ledger/index': page(() => import('./pages/LedgerPage.vue'), { visitor: '13800000002' }),
}
