import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-circle/circles/exit': page(() => import('./pages/exit/ExitPage.vue'), {
    query: 'id=101',
    visitor: '13800000005',
  }),
  'pkg-circle/circles/exit-requests': page(() => import('./pages/exit-requests/ExitRequestsPage.vue'), {
    visitor: '13800000002',
  }),
  'pkg-circle/circles/my-refunds': page(() => import('./pages/my-refunds/MyRefundsPage.vue')),
}
