import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-workspace/index/index': page(() => import('./pages/desk/WorkspacePage.vue'), {
    visitor: '13800000002',
  }),
}
