import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan3/luopan/index': page(() => import('./pages/CompassPage.vue')),
}
