import { type PageTable, page } from '@/core/navigation/pageTable'

const question = { matter: '书院迁址，可否', year: 2026, month: 12, day: 20, hour: 17, minute: 6 }

export const pages: PageTable = {
  'pkg-paipan/qimen/index': page(() => import('./pages/QimenInputPage.vue')),
  'pkg-paipan/qimen/result': page(() => import('./pages/QimenResultPage.vue'), {
    query:
      'matter=书院迁址，可否&year=2026&month=12&day=20&hour=17&minute=6&startMethod=chaibu&anganMethod=zhishi',
  }),
  'pkg-paipan/qimen/history/index': page(() => import('./pages/QimenHistoryPage.vue')),
  'pkg-paipan/qimen/history/groups': page(() => import('./pages/QimenGroupsPage.vue')),
  'pkg-paipan/yinpan/index': page(() => import('./pages/YinpanInputPage.vue')),
  'pkg-paipan/yinpan/result': page(() => import('./pages/YinpanResultPage.vue'), {
    query: `payload=${JSON.stringify(question)}`,
  }),
  'pkg-paipan/yinpan/history/index': page(() => import('./pages/YinpanHistoryPage.vue')),
}
