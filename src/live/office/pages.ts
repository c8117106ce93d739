import { type PageTable, page } from '@/core/navigation/pageTable'

const host = { visitor: '13800000002' }
const pastRoom = { ...host, query: 'id=6010' }

export const pages: PageTable = {
  'pkg-live/analytics/index': page(() => import('./pages/analytics/AnalyticsPage.vue'), pastRoom),
  'pkg-live/earnings/index': page(() => import('./pages/EarningsPage.vue'), host),
  'pkg-live/host-data/index': page(() => import('./pages/HostDataPage.vue'), host),
  'pkg-live/manage/index': page(() => import('./pages/manage/ManagePage.vue'), host),
  'pkg-live/products/index': page(() => import('./pages/products/RoomProductsPage.vue'), {
    query: 'id=6009',
    visitor: '13800000011',
  }),
  'pkg-live/reviews/index': page(() => import('./pages/reviews/ReviewsPage.vue'), host),
  'pkg-live/schedule/index': page(() => import('./pages/schedule/SchedulePage.vue'), host),
  'pkg-live/settings/index': page(() => import('./pages/settings/LiveSettingsPage.vue'), host),
  'pkg-live/team/index': page(() => import('./pages/team/TeamPage.vue'), host),
}
