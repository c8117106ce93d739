import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-circle/circles/renew': page(() => import('./pages/RenewPage.vue'), {
    query: 'id=101',
    visitor: '13800000005',
  }),
}
