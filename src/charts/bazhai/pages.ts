import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan3/bazhai/index': page(() => import('./pages/BazhaiInputPage.vue')),
  'pkg-paipan3/bazhai/result': page(() => import('./pages/BazhaiResultPage.vue'), {
    query:
      'payload={"customer":"林宅","sitting":1,"gender":"female","birthYear":1990,"birthMonth":6,"birthDay":1}',
  }),
  'pkg-paipan3/bazhai/history/index': page(() => import('./pages/BazhaiHistoryPage.vue')),
}
