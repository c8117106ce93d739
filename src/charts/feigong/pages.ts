import { type PageTable, page } from '@/core/navigation/pageTable'

const example = { topic: '今日访友，宜往何方', year: 2026, month: 12, day: 20, hour: 9, minute: 18 }

export const pages: PageTable = {
  'pkg-paipan/feigong/index': page(() => import('./pages/FeigongInputPage.vue')),
  'pkg-paipan/feigong/result': page(() => import('./pages/FeigongResultPage.vue'), {
    query: `payload=${JSON.stringify(example)}`,
  }),
}
