import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-live/watch/index': page(() => import('./pages/WatchPage.vue'), { query: 'id=6002' }),
}
