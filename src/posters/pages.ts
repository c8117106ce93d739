import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-circle/common/share-poster/index': page(() => import('./pages/SharePosterPage.vue'), {
    query: 'type=article&targetId=2001',
  }),
}
