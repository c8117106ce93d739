import { type PageTable, page } from '@/core/navigation/pageTable'
import { path } from '@/core/server/path'

export const pages: PageTable = {
  'pkg-report/index/index': page(() => import('./pages/form/ComplaintPage.vue'), {
    query: path`targetType=PRODUCT&targetId=5005&title=${'周易本义（影印宋咸淳本）'}&author=${'蠹简书局'}`,
  }),
  'pkg-report/result/index': page(() => import('./pages/MyComplaintsPage.vue')),
  'pkg-report/detail/index': page(() => import('./pages/ComplaintDetailPage.vue'), {
    query: 'id=JB26090417',
  }),
}
