import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-live/console/index': page(() => import('./pages/console/ConsolePage.vue'), {
    query: 'id=6009&source=obs',
    visitor: '13800000011',
  }),
}
