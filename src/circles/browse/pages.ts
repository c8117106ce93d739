import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-circle/circles/my-join-requests': page(
    () => import('./pages/my-join-requests/MyJoinRequestsPage.vue'),
  ),
}
