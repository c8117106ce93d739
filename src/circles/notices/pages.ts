import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-circle/circles/my-audits': page(() => import('./pages/AuditsPage.vue'), { visitor: '13800000002' }),
  'pkg-circle/circles/notifications': page(() => import('./pages/NotificationsPage.vue'), {
    visitor: '13800000005',
  }),
}
