import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan2/shuzi/index': page(() => import('./pages/NumberEnergyPage.vue')),
}
