import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-merchant/violations/index': page(() => import('./pages/ViolationsPage.vue'), {
    visitor: '13800000003',
  }),
}
