import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-paipan2/qiming/index': page(() => import('./pages/NamingInputPage.vue')),
  'pkg-paipan2/qiming/result': page(() => import('./pages/NamingResultPage.vue'), {
    query:
      'payload={"surname":"林","gender":"女","style":"classic","birth":"2026-12-22 05:18","city":"苏州"}',
  }),
  'pkg-paipan2/qiming/detail': page(() => import('./pages/NameDetailPage.vue'), {
    query: 'name=林清婉&gender=女',
  }),
  'pkg-paipan2/qiming/history/index': page(() => import('./pages/NamingHistoryPage.vue')),
  'pkg-paipan2/xingming/index': page(() => import('./pages/NameAnalysisInputPage.vue')),
  'pkg-paipan2/xingming/result': page(() => import('./pages/NameAnalysisResultPage.vue'), {
    query: 'payload={"name":"顾思远","gender":"男","birth":"1992-08-16 10:30","city":"杭州"}',
  }),
  'pkg-paipan2/xingming/history/index': page(() => import('./pages/NameAnalysisHistoryPage.vue')),
}
