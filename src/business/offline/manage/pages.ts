import { type PageTable, page } from '@/core/navigation/pageTable'

const owner = { visitor: '13800000013' }
const academy = { ...owner, query: 'stationId=9808' }

export const pages: PageTable = {
  'pkg-offline/manage/index': page(() => import('./pages/workbench/WorkbenchPage.vue'), owner),
  'pkg-offline/manage-brand/index': page(() => import('./pages/brand/BrandPage.vue'), owner),
  'pkg-offline/manage-checkin/index': page(() => import('./pages/checkIn/CheckInPage.vue'), {
    ...owner,
    query: 'stationId=9808&courseId=9827',
  }),
  'pkg-offline/manage-courses/index': page(() => import('./pages/courses/CoursesPage.vue'), academy),
  'pkg-offline/manage-products/index': page(() => import('./pages/products/ProductsPage.vue'), academy),
  'pkg-offline/manage-settlement/index': page(() => import('./pages/settlement/SettlementPage.vue'), academy),
  'pkg-offline/manage-teachers/index': page(() => import('./pages/teachers/TeachersPage.vue'), academy),
}
