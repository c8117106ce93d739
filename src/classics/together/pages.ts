import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-classics/shared-reading/create': page(() => import('./pages/create/CreateGroupPage.vue'), {
    query: 'bookId=4002&bookTitle=论语',
  }),
  'pkg-classics/shared-reading/invite': page(() => import('./pages/invite/InvitationPage.vue'), {
    query: 'token=shijing-together',
  }),
  'pkg-classics/shared-reading/mine': page(() => import('./pages/mine/MyGroupsPage.vue')),
  'pkg-classics/shared-reading/detail': page(() => import('./pages/detail/GroupPage.vue'), {
    query: 'id=4602',
  }),
}
