import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-search/search/index': page(() => import('./pages/start/SearchPage.vue')),
  'pkg-search/search/result': page(() => import('./pages/results/SearchResultsPage.vue'), {
    query: 'keyword=%E8%8C%B6',
  }),
}
