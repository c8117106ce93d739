import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan/bazi/index': page(() => import('./pages/BaziInputPage.vue')),
  'pkg-paipan/bazi/result': page(() => import('./pages/BaziResultPage.vue'), {
    query: 'name=林砚&gender=女&year=1995&month=5&day=20&hour=9&minute=30&city=杭州',
  }),
  'pkg-paipan/ai/index': page(() => import('./pages/ai-analysis/AiAnalysisPage.vue'), {
    visitor: '13800000002',
  }),
  'pkg-paipan/bazi/history/index': page(() => import('./pages/BaziHistoryPage.vue')),
  'pkg-paipan/bazi/history/groups': page(() => import('./pages/BaziGroupsPage.vue')),
}
