import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/taiyi/index': page(() => import('./pages/TaiyiInputPage.vue')),
  'pkg-paipan/taiyi/result': page(() => import('./pages/TaiyiResultPage.vue'), {
    query: 'payload={"topic":"书院扩建，可否推进","year":2026,"month":12,"day":26,"hour":10,"minute":6}',
  }),
}
