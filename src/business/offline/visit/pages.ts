import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-offline/stations/index': page(() => import('./pages/directory/DirectoryPage.vue')),
  'pkg-offline/station-detail/index': page(() => import('./pages/station/StationPage.vue'), {
    query: 'id=9808',
  }),
  'pkg-offline/teacher-booking/index': page(() => import('./pages/BookingPage.vue'), {
    query: 'stationId=9808',
  }),
  'pkg-offline/courses/index': page(() => import('./pages/courses/CoursesPage.vue')),
  'pkg-offline/course-detail/index': page(() => import('./pages/course/CoursePage.vue'), {
    query: 'id=9828',
  }),
  'pkg-offline/event-detail/index': page(() => import('./pages/event/EventPage.vue'), { query: 'id=9841' }),
  'pkg-offline/event-voucher/index': page(() => import('./pages/event/VoucherPage.vue'), {
    query: 'id=9845',
  }),
  'pkg-offline/product-detail/index': page(() => import('./pages/ProductPage.vue'), { query: 'id=9864' }),
  'pkg-offline/checkin/index': page(() => import('./pages/registrations/RegistrationsPage.vue')),
}
