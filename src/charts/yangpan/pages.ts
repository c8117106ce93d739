import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/yangpan/index': page(() => import('./pages/YangpanInputPage.vue')),
  'pkg-paipan/yangpan/result': page(() => import('./pages/YangpanResultPage.vue'), {
    query: 'name=沈听澜&gender=female&year=1992&month=8&day=16&hour=9&minute=30&place=浙江省 杭州市 西湖区',
  }),
  'pkg-paipan/yangpan/history/index': page(() => import('./pages/YangpanHistoryPage.vue')),
  'pkg-paipan/yangpan/history/groups': page(() => import('./pages/YangpanGroupsPage.vue')),
}
