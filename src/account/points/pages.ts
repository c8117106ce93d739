import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-mine/points/index': page(() => import('./pages/PointsPage.vue')),
  'pkg-mine/points/exchange/index': page(() => import('./pages/ExchangePage.vue')),
  'pkg-mine/points/history/index': page(() => import('./pages/HistoryPage.vue')),
  'pkg-mine/points/tasks/index': page(() => import('./pages/TasksPage.vue')),
}
