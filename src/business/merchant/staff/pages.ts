import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-merchant/operators/index': page(() => import('./pages/StaffPage.vue'), { visitor: '13800000003' }),
}
