import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pages/profile/index': page(() => import('./pages/profile/ProfilePage.vue')),
}
