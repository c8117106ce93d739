import { type PageTable, page } from '@/core/navigation/pageTable'

const example = { topic: '合伙开书坊', year: 2026, month: 12, day: 20, hour: 17, minute: 6, nm: '猴' }

export const pages: PageTable = {
  'pkg-paipan/chuanren/index': page(() => import('./pages/ChuanrenInputPage.vue')),
  'pkg-paipan/chuanren/result': page(() => import('./pages/ChuanrenResultPage.vue'), {
    query: `payload=${JSON.stringify(example)}`,
  }),
}
