import { type PageTable, page } from '@/core/navigation/pageTable'

const pair = {
  a: { name: '顾望舒', gender: '男', year: 1992, month: 8, day: 16, hour: 10, minute: 30 },
  b: { name: '林清和', gender: '女', year: 1993, month: 5, day: 20, hour: 7, minute: 15 },
}

export const pages: PageTable = {
  'pkg-paipan/hepan/index': page(() => import('./pages/HepanInputPage.vue')),
  'pkg-paipan/hepan/result': page(() => import('./pages/HepanResultPage.vue'), {
    query: `payload=${JSON.stringify(pair)}`,
  }),
  'pkg-paipan/hepan/history/index': page(() => import('./pages/HepanHistoryPage.vue')),
}
