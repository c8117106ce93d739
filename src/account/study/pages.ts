import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-mine/my-courses/index': page(() => import('./pages/MyCoursesPage.vue')),
  'pkg-mine/learning-dashboard/index': page(() => import('./pages/DashboardPage.vue')),
}
