import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/wuyunliuqi/index': page(() => import('./pages/year-reading/WuyunliuqiPage.vue')),
}
