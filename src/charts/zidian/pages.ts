import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan2/zidian/index': page(() => import('./pages/DictionaryPage.vue')),
}
