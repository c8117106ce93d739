import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/lijichi/index': page(() => import('./pages/LijichiInputPage.vue')),
  'pkg-paipan/lijichi/result': page(() => import('./pages/LijichiResultPage.vue'), {
    query: 'payload={"customer":"林宅","sitting":1,"heading":182.5}',
  }),
  'pkg-paipan/lijichi/history/index': page(() => import('./pages/LijichiHistoryPage.vue')),
}
