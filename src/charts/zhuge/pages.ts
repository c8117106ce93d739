import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan2/zhuge/index': page(() => import('./pages/ZhugeInputPage.vue')),
  'pkg-paipan2/zhuge/result': page(() => import('./pages/ZhugeResultPage.vue'), { query: 'input=读书灯' }),
}
