import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/daliuren/index': page(() => import('./pages/DaliurenInputPage.vue')),
  'pkg-paipan/daliuren/result': page(() => import('./pages/DaliurenResultPage.vue'), {
    query:
      'payload={"matter":"书院聘讲席，可成否","year":2026,"month":12,"day":26,"hour":10,"minute":6,"birthYear":1990,"gender":"女"}',
  }),
}
