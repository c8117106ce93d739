import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pages/circles/index': page(() => import('./pages/tab/CirclesPage.vue')),
  'pkg-circle/circles/detail': page(() => import('./pages/circle/CirclePage.vue'), { query: 'id=103' }),
  'pkg-circle/circles/me': page(() => import('./pages/affairs/AffairsPage.vue'), { visitor: '13800000002' }),
  'pkg-circle/circles/members': page(() => import('./pages/members/MembersPage.vue'), { query: 'id=103' }),
  'pkg-circle/circles/my-join-requests': page(
    () => import('./pages/my-join-requests/MyJoinRequestsPage.vue'),
  ),
  'pkg-circle/circles/preview': page(() => import('./pages/preview/PreviewPage.vue'), { query: 'id=101' }),
  'pkg-circle/circles/search': page(() => import('./pages/search/SearchPage.vue')),
  'pkg-circle/my-circles/index': page(() => import('./pages/my-circles/MyCirclesPage.vue'), {
    visitor: '13800000002',
  }),
}
