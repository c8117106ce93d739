import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/xuankong/index': page(() => import('./pages/XuankongInputPage.vue')),
  'pkg-paipan/xuankong/result': page(() => import('./pages/XuankongResultPage.vue'), {
    query:
      'payload={"customer":"林宅","year":2026,"month":7,"day":1,"hour":9,"minute":5,"period":8,"sitting":1,"shuikou":9,"ti":false}',
  }),
  'pkg-paipan/xuankong/history/index': page(() => import('./pages/XuankongHistoryPage.vue')),
}
