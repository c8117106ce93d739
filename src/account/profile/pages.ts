import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-mine/edit-profile/index': page(() => import('./pages/EditProfilePage.vue')),
  'pages/profile/edit': page(() => import('./pages/ForwardToEditPage.vue'), {
    leadsTo: 'pkg-mine/edit-profile/index',
  }),
}
