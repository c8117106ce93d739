import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-help/index/index': page(() => import('./pages/HelpPage.vue')),
}
