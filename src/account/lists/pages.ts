import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-mine/notifications/index': page(() => import('./pages/notifications/NotificationsPage.vue')),
  'pkg-mine/favorites/index': page(() => import('./pages/favorites/FavoritesPage.vue')),
  'pkg-mine/browse-history/index': page(() => import('./pages/history/BrowseHistoryPage.vue')),
  'pkg-mine/history/index': page(() => import('./pages/history/HistoryPage.vue')),
  'pkg-mine/my-likes/index': page(() => import('./pages/likes/MyLikesPage.vue')),
  'pkg-mine/likes/index': page(() => import('./pages/likes/LikesPage.vue')),
  'pkg-mine/my-comments/index': page(() => import('./pages/comments/MyCommentsPage.vue')),
  'pkg-mine/received-comments/index': page(() => import('./pages/comments/ReceivedCommentsPage.vue')),
  'pkg-mine/notes/index': page(() => import('./pages/NotesPage.vue')),
  'pkg-mine/drafts/index': page(() => import('./pages/DraftsPage.vue')),
  'pkg-mine/submissions/index': page(() => import('./pages/submissions/SubmissionsPage.vue')),
}
