import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/qizheng/index': page(() => import('./pages/QizhengInputPage.vue')),
  'pkg-paipan/qizheng/result': page(() => import('./pages/QizhengResultPage.vue'), {
    query:
      'payload={"name":"顾望舒","gender":"男","year":1992,"month":8,"day":16,"hour":10,"minute":30,"city":"苏州市"}',
  }),
}
