import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-profile/invite/index': page(() => import('./pages/InvitePage.vue')),
  'pkg-profile/invite/history/index': page(() => import('./pages/InviteHistoryPage.vue')),
}
