import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-circle/user/profile': page(() => import('./pages/profile/UserProfilePage.vue'), {
    query: 'id=0b6f3d52-8c1e-4a57-9d34-5e2a7c90b102',
  }),
}
