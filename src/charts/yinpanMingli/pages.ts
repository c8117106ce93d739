import { type PageTable, page } from '@/core/navigation/pageTable'

const example = { name: '沈听澜', gender: 'female', year: 1992, month: 8, day: 16, hour: 9, minute: 30 }

export const pages: PageTable = {
  'pkg-paipan/yinpan-mingli/index': page(() => import('./pages/YinpanMingliInputPage.vue')),
  'pkg-paipan/yinpan-mingli/result': page(() => import('./pages/YinpanMingliResultPage.vue'), {
    query: `payload=${JSON.stringify(example)}`,
  }),
}
