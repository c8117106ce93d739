import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan2/liuyao/index': page(() => import('./pages/LiuyaoInputPage.vue')),
  'pkg-paipan2/liuyao/result': page(() => import('./pages/LiuyaoResultPage.vue'), {
    query:
      'payload={"matter":"书院聘讲席，可成否","methodKey":"coin","year":2026,"month":12,"day":26,"hour":10,"minute":6,"coins":"7,8,9,6,7,8"}',
  }),
  'pkg-paipan2/liuyao/history/index': page(() => import('./pages/LiuyaoHistoryPage.vue')),
}
