import { type PageTable, page } from '@/core/navigation/pageTable'

const lecturer = { visitor: '13800000008' }

export const pages: PageTable = {
  'pkg-institute/index/index': page(() => import('./pages/home/InstituteHomePage.vue')),
  'pkg-institute/contents/index': page(() => import('./pages/contents/ContentsPage.vue')),
  'pkg-institute/contents/detail': page(() => import('./pages/contents/ContentPage.vue'), {
    query: 'id=2851',
  }),
  'pkg-institute/lectures/index': page(() => import('./pages/LecturesPage.vue')),
  'pkg-institute/rankings/index': page(() => import('./pages/rankings/RankingsPage.vue')),
  'pkg-institute/instructors/index': page(() => import('./pages/instructors/InstructorsPage.vue')),
  'pkg-institute/instructor-detail/index': page(() => import('./pages/instructors/MemberPage.vue'), {
    query: 'id=2804',
  }),
  'pkg-institute/events/index': page(() => import('./pages/events/EventsPage.vue')),
  'pkg-institute/event-detail/index': page(() => import('./pages/events/EventPage.vue'), {
    query: 'id=28117',
  }),
  'pkg-institute/members/index': page(() => import('./pages/RosterPage.vue'), lecturer),
  'pkg-institute/board-groups/index': page(() => import('./pages/BoardGroupsPage.vue'), lecturer),
  'pkg-institute/apply/index': page(() => import('./pages/SelectionPage.vue')),
  'pkg-institute/member-apply/index': page(() => import('./pages/application/ApplicationPage.vue'), {
    visitor: '13800000002',
  }),
  'pkg-institute/my-tasks/index': page(() => import('./pages/membership/MembershipPage.vue'), lecturer),
  'pkg-institute/manage/index': page(() => import('./pages/console/ConsolePage.vue'), {
    visitor: '13800000013',
  }),
}
