import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-notices/index/index': page(() => import('./pages/NoticesPage.vue')),
  'pkg-notices/detail/index': page(() => import('./pages/NoticePage.vue'), { query: 'id=9701' }),
  'pkg-notices/upgrade/index': page(() => import('./pages/ReleaseNotesPage.vue')),
}
