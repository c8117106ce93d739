import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/xiaochengtu/index': page(() => import('./pages/XiaochengtuInputPage.vue')),
  'pkg-paipan/xiaochengtu/result': page(() => import('./pages/XiaochengtuResultPage.vue'), {
    query:
      'payload={"topic":"书稿年内可付梓否","year":2026,"month":12,"day":26,"hour":10,"minute":6,"m":"time","zg":"sizheng","ts":1798250760000}',
  }),
}
