import type { PageTable } from '@/core/pageRegistry'

export const feedPages: PageTable = {
  'pages/index/index': () => import('./pages/home/HomePage.vue'),
  'pages/discover/index': () => import('./pages/discover/DiscoverPage.vue'),
}
