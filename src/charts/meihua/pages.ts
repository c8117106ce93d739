import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/meihua/index': page(() => import('./pages/MeihuaInputPage.vue')),
  'pkg-paipan/meihua/result': page(() => import('./pages/MeihuaResultPage.vue'), {
    query:
      'payload={"matter":"旧藏端砚，可寻回否","year":2026,"month":12,"day":26,"hour":10,"minute":6,"mode":"time"}',
  }),
  'pkg-paipan/meihua/history/index': page(() => import('./pages/MeihuaHistoryPage.vue')),
}
