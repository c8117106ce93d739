import { type PageTable, page } from '@/core/navigation/pageTable'

const yearly = { query: 'id=101', visitor: '13800000002' }

export const pages: PageTable = {
  'pkg-circle/circles/announcements': page(() => import('./pages/announcements/AnnouncementsPage.vue'), {
    query: 'circleId=103&id=103-2',
  }),
  'pkg-circle/circles/create': page(() => import('./pages/create/CreatePage.vue')),
  'pkg-circle/circles/dashboard': page(() => import('./pages/dashboard/DashboardPage.vue'), yearly),
  'pkg-circle/circles/earnings': page(() => import('./pages/earnings/EarningsPage.vue'), yearly),
  'pkg-circle/circles/guests': page(() => import('./pages/guests/GuestsPage.vue'), yearly),
  'pkg-circle/circles/invite-codes': page(() => import('./pages/invite/InvitePage.vue'), {
    query: 'id=103',
    visitor: '13800000006',
  }),
  'pkg-circle/circles/join-requests': page(() => import('./pages/reviews/ReviewsPage.vue'), {
    ...yearly,
    query: 'id=110',
  }),
  'pkg-circle/circles/manage': page(() => import('./pages/manage/ManagePage.vue'), yearly),
  'pkg-circle/circles/members-insight': page(() => import('./pages/insight/InsightPage.vue'), yearly),
  'pkg-circle/circles/roles': page(() => import('./pages/roles/RolesPage.vue'), yearly),
}
