import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan3/jinqianke/index': page(() => import('./pages/JinqiankePage.vue')),
  'pkg-paipan3/kongming/index': page(() => import('./pages/KongmingPage.vue')),
}
