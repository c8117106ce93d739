import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/jieqi/index': page(() => import('./pages/solar-terms/SolarTermsPage.vue')),
}
