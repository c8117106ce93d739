import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-discover/same-city/feed': page(() => import('./pages/SameCityPage.vue')),
}
