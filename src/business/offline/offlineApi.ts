import { path, toQuery } from '@/core/server/path'
import { getJson, getJsonPage, postJson } from '@/core/server/requestClient'
import type {
  OfflineCourse,
  OfflineCourseRegistration,
  OfflineCourseReview,
  OfflineEvent,
  OfflineEventRegistration,
  OfflineProduct,
  SameCityResources,
  StationDetail,
  StationHome,
  StationPage,
  TeacherBooking,
} from './offlineRecords'
import { sharedCalls } from './sharedCalls'

type StationQuery = { city?: string; keyword?: string; type?: string; page?: number; pageSize?: number }
type EventQuery = { stationId?: string; type?: string; page?: number; pageSize?: number }

const discover = (query: StationQuery) => getJson<StationPage>(`/offline/stations/discover?${toQuery(query)}`)

/** The stations as a learner sees them; their owners use `offlineManageApi`. */
export const offlineApi = {
  ...sharedCalls,

  /** Each name once. */
  async discoverCities(): Promise<string[]> {
    const answer = await getJson<{ cities?: unknown } | null>('/offline/stations/cities')
    const listed: unknown[] = Array.isArray(answer?.cities) ? answer.cities : []
    return [...new Set(listed.filter((name): name is string => typeof name === 'string' && name !== ''))]
  },

  discoverStationPage: (city: string, page = 1, pageSize = 12) => discover({ city, page, pageSize }),

  searchStationPage: ({ city, keyword, type, page = 1, pageSize = 20 }: StationQuery) =>
    discover({ city, keyword, type, page, pageSize }),

  async discoverStations({ city, keyword }: StationQuery = {}) {
    const answer = await discover({ city: city === '全部' ? undefined : city, keyword, pageSize: 100 })
    return answer?.stations ?? []
  },

  getSameCityResources: (city: string) =>
    getJson<SameCityResources | null>(path`/offline/same-city/resources?city=${city}`),

  getStation: (id: string) => getJson<StationDetail>(path`/offline/stations/${id}`),

  getStationHome: (id: string) => getJson<StationHome>(path`/offline/stations/${id}/home`),

  getPublicProduct: (id: string) => getJson<OfflineProduct>(path`/offline/products/${id}`),

  createBooking: (stationId: string, booking: Pick<TeacherBooking, 'teacherId' | 'bookingDate' | 'remark'>) =>
    postJson(path`/offline/stations/${stationId}/teacher-bookings`, booking),

  /** Of one's own station also those that the platform has not approved. */
  getCourses: (stationId?: string) =>
    getJson<OfflineCourse[]>(`/offline/courses?${toQuery({ stationId, pageSize: 100 })}`),

  getCourse: (id: string) => getJson<OfflineCourse>(path`/offline/courses/${id}`),

  register: (courseId: string) =>
    postJson<OfflineCourseRegistration>(path`/offline/courses/${courseId}/register`),

  getMyRegistration: (courseId: string) =>
    getJson<OfflineCourseRegistration | null>(path`/offline/courses/${courseId}/my-registration`),

  cancelRegistration: (courseId: string) => postJson(path`/offline/courses/${courseId}/cancel`),

  async getMyCourseRegistrations(): Promise<OfflineCourseRegistration[]> {
    const answer = await getJson<
      OfflineCourseRegistration[] | { registrations?: OfflineCourseRegistration[] } | null
    >('/offline/my-course-registrations?pageSize=100')
    return Array.isArray(answer) ? answer : (answer?.registrations ?? [])
  },

  getCourseReviews: (courseId: string, page = 1, pageSize = 10) =>
    getJsonPage<OfflineCourseReview>(
      path`/offline/courses/${courseId}/reviews?page=${page}&pageSize=${pageSize}`,
    ),

  submitCourseReview: (courseId: string, review: Pick<OfflineCourseReview, 'rating' | 'content'>) =>
    postJson(path`/offline/courses/${courseId}/reviews`, review),

  getEvents: ({ stationId, type, page, pageSize }: EventQuery = {}) =>
    getJsonPage<OfflineEvent>(
      `/offline/events?${toQuery({ stationId, type: type === 'all' ? undefined : type, page: page || 1, pageSize: pageSize || 20 })}`,
    ),

  getEvent: (id: string) => getJson<OfflineEvent>(path`/offline/events/${id}`),

  registerEvent: (id: string) => postJson(path`/offline/events/${id}/register`),

  cancelEventRegistration: (id: string) => postJson(path`/offline/events/${id}/cancel-registration`),

  getMyEventRegistrations: (page = 1, pageSize = 20) =>
    getJsonPage<OfflineEventRegistration & { event: OfflineEvent }>(
      path`/offline/my-event-registrations?page=${page}&pageSize=${pageSize}`,
    ),
}
