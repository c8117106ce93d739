import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/ziwei/index': page(() => import('./pages/ZiweiInputPage.vue')),
  'pkg-paipan/ziwei/result': page(() => import('./pages/ZiweiResultPage.vue'), {
    query: 'payload={"name":"林清和","gender":"女","y":1990,"m":1,"d":1,"hour":12}',
  }),
  'pkg-paipan/ziwei/history/index': page(() => import('./pages/ZiweiHistoryPage.vue')),
}
