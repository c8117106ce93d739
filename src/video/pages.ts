import { type PageTable, page } from '@/core/navigation/pageTable'

const creator = { visitor: '13800000008' }

export const pages: PageTable = {
  'pkg-video/detail/index': page(() => import('./pages/feed/FeedPage.vue'), { query: 'id=3008' }),
  'pkg-video/list/index': page(() => import('./pages/list/VideoListPage.vue')),
  'pkg-video/search/index': page(() => import('./pages/search/VideoSearchPage.vue')),
  'pkg-video/publish/index': page(() => import('./pages/publish/PublishVideoPage.vue'), {
    query: 'circleId=101',
    visitor: '13800000002',
  }),
  'pkg-video/creator/index': page(() => import('./pages/creator/CreatorPage.vue'), creator),
  'pkg-video/creator/earnings-history/index': page(() => import('./pages/EarningsPage.vue'), creator),
  'pkg-video/creator/settings/index': page(() => import('./pages/CreatorSettingsPage.vue'), creator),
}
