import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/xiaoliuren/index': page(() => import('./pages/XiaoliurenPage.vue'), {
    query: 'replay={"matter":"钥匙落在何处","year":2026,"month":12,"day":26,"hour":10,"minute":6}',
  }),
  'pkg-paipan/xiaoliuren/history/index': page(() => import('./pages/XiaoliurenHistoryPage.vue')),
}
