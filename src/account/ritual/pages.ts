import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-solar-term/index/index': page(() => import('./pages/RitualPage.vue')),
}
