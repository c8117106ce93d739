import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pages/index/index': page(() => import('./pages/home/HomePage.vue')),
  'pages/discover/index': page(() => import('./pages/discover/DiscoverPage.vue')),
}
