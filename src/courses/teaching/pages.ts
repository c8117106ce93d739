import { type PageTable, page } from '@/core/navigation/pageTable'

const teacher = { visitor: '13800000002' }
const teacherId = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b102'

export const pages: PageTable = {
  'pkg-course/instructor/index': page(() => import('./pages/InstructorPage.vue'), {
    query: `id=${teacherId}`,
  }),
  'pkg-course/publish-course/index': page(() => import('./pages/publish/PublishCoursePage.vue'), teacher),
  'pkg-creator/course-reviews/index': page(() => import('./pages/CourseReviewsPage.vue'), {
    ...teacher,
    query: 'id=1001&title=子平入门十二讲',
  }),
  'pkg-creator/my-qualifications/index': page(() => import('./pages/QualificationsPage.vue'), teacher),
  'pkg-creator/teacher-certification/index': page(
    () => import('./pages/certification/CertificationPage.vue'),
  ),
  'pkg-creator/teacher-dashboard/index': page(() => import('./pages/dashboard/DashboardPage.vue'), teacher),
  'pkg-creator/teacher-profile/index': page(() => import('./pages/TeacherProfilePage.vue'), {
    query: `userId=${teacherId}`,
  }),
  'pkg-mine/role-apply/index': page(() => import('./pages/role-apply/RoleApplyPage.vue'), {
    query: 'role=teacher',
  }),
  'pkg-mine/verification/index': page(() => import('./pages/VerificationPage.vue')),
}
