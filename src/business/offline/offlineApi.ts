import { listIn } from '@/core/server/listIn'
import { path, toQuery } from '@/core/server/path'
import { readPage } from '@/core/server/recordReader'
import { getJson, getJsonPage, getJsonSilent, getRecord, postJson } from '@/core/server/requestClient'
import { toNumber } from '@/core/server/sent'
import {
  type OfflineCourseRegistration,
  type OfflineCourseReview,
  type OfflineEvent,
  type OfflineEventRegistration,
  type StationPage,
  type TeacherBooking,
  toOfflineCourse,
  toOfflineEvent,
  toOfflineProduct,
  toOfflineStation,
  toSameCityResources,
  toStationDetail,
  toStationHome,
} from './offlineRecords'
import { sharedCalls } from './sharedCalls'

type StationQuery = { city?: string; keyword?: string; type?: string; page?: number; pageSize?: number }
type EventQuery = { stationId?: string; type?: string; page?: number; pageSize?: number }

async function discover(query: StationQuery): Promise<StationPage> {
  const answer = await getJson(`/offline/stations/discover?${toQuery(query)}`)
  const stations = listIn(answer, 'stations').map(toOfflineStation)
  return { stations, total: toNumber(Object(answer).total) || undefined }
}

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
    return (await discover({ city: city === '全部' ? undefined : city, keyword, pageSize: 100 })).stations
  },

  getSameCityResources: async (city: string) =>
    toSameCityResources(await getJson(path`/offline/same-city/resources?city=${city}`)),

  getStation: async (id: string) => toStationDetail(await getRecord(path`/offline/stations/${id}`)),

  getStationHome: async (id: string) => toStationHome(await getRecord(path`/offline/stations/${id}/home`)),

  getPublicProduct: async (id: string) => toOfflineProduct(await getRecord(path`/offline/products/${id}`)),

  createBooking: (stationId: string, booking: Pick<TeacherBooking, 'teacherId' | 'bookingDate' | 'remark'>) =>
    postJson(path`/offline/stations/${stationId}/teacher-bookings`, booking),

  /** Of one's own station also those that the platform has not approved. */
  getCourses: async (stationId?: string) =>
    listIn(await getJson(`/offline/courses?${toQuery({ stationId, pageSize: 100 })}`), 'courses').map(
      toOfflineCourse,
    ),

  getCourse: async (id: string) => toOfflineCourse(await getRecord(path`/offline/courses/${id}`)),

  register: (courseId: string) =>
    postJson<OfflineCourseRegistration>(path`/offline/courses/${courseId}/register`),

  /** A visitor who looks at the course has not asked for it. */
  getMyRegistration: (courseId: string) =>
    getJsonSilent<OfflineCourseRegistration | null>(path`/offline/courses/${courseId}/my-registration`),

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
    readPage(
      getJsonPage(
        `/offline/events?${toQuery({ stationId, type: type === 'all' ? undefined : type, page: page || 1, pageSize: pageSize || 20 })}`,
      ),
      toOfflineEvent,
    ),

  getEvent: async (id: string) => toOfflineEvent(await getRecord(path`/offline/events/${id}`)),

  registerEvent: (id: string) => postJson(path`/offline/events/${id}/register`),

  cancelEventRegistration: (id: string) => postJson(path`/offline/events/${id}/cancel-registration`),

  getMyEventRegistrations: (page = 1, pageSize = 20) =>
    getJsonPage<OfflineEventRegistration & { event: OfflineEvent }>(
      path`/offline/my-event-registrations?page=${page}&pageSize=${pageSize}`,
    ),
}
