import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/history/index': page(() => import('./pages/HistoryHubPage.vue')),
}
