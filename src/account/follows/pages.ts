import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-mine/follows/index': page(() => import('./pages/FollowsPage.vue')),
  'pkg-profile/follows/index': page(() => import('./pages/RelationsPage.vue')),
}
