import { type PageTable, page } from '@/core/navigation/pageTable'

const example = { name: '南山书院', deg: 172, y: 2026, ts: 1797757560000 }

export const pages: PageTable = {
  'pkg-paipan/shanxiang/index': page(() => import('./pages/ShanxiangInputPage.vue')),
  'pkg-paipan/shanxiang/result': page(() => import('./pages/ShanxiangResultPage.vue'), {
    query: `payload=${JSON.stringify(example)}`,
  }),
}
