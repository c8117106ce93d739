import { listIn } from '@/core/server/listIn'
import { recordReader } from '@/core/server/recordReader'

/** Yuan, as a number or as text; read it with `toLeadingAmount`. It is paid at the station, never in the app. */
export type OfflinePrice = number | string

export interface OpeningDay {
  /** "mon" to "sun", or words of the owner's own. */
  day: string
  isOpen: boolean
  open?: string
  close?: string
}

/** A place where people take courses, meet and pick up goods. */
export interface OfflineStation {
  id: string
  name: string
  /** A key of `stationTypeLabels`. */
  type?: string
  /** A key of `offlineStationStatusLabels`. */
  status: string
  city: string
  address: string
  phone?: string
  intro?: string
  tags?: string[]
  /** Keys of `stationFacilities`. */
  facilities?: string[]
  cover?: string
  /** The first stands in for a missing cover. */
  images?: string[]
  /** The owner's own, nine at most; the first heads the station's page. */
  photos?: string[]
  brandStory?: string
  featuredTeacherIds?: string[]
  businessHours?: OpeningDay[]
  _count?: { courses?: number }
}

const blankStation: OfflineStation = { id: '', name: '', status: '', city: '', address: '' }

export const toOfflineStation = recordReader(blankStation)

/** A station as other records name it. */
export type StationBrief = Pick<OfflineStation, 'name'> &
  Partial<Pick<OfflineStation, 'id' | 'city' | 'address' | 'phone'>>

export interface StationTeacher {
  id: string
  name: string
  avatar?: string
  /** Set for a lecturer whom the institute has signed. */
  sourceUserId?: string
  specialties: string[]
  bio?: string
}

export const toStationTeacher = recordReader<StationTeacher>({ id: '', name: '', specialties: [''] })

/** What a course and an event have in common: each is held once, at a station. */
export interface OfflineGathering {
  id: string
  title: string
  intro?: string
  cover?: string
  price: OfflinePrice
  startTime: string
  endTime: string
  location?: string
  station?: StationBrief
  /** Seats that are taken. */
  _count?: { registrations?: number }
}

export interface OfflineCourse extends OfflineGathering {
  stationId: string
  maxStudents: number
  teacherId?: string
  teacher?: StationTeacher
  /** "DRAFT", "CANCELLED", or any other for a published one. */
  status: string
  auditStatus: 'PENDING' | 'APPROVED' | 'REJECTED'
  auditReason?: string
  /** The classmates' circle, once the owner has opened one. */
  circleId?: string
}

const blankGathering: OfflineGathering = { id: '', title: '', price: '', startTime: '', endTime: '' }

const readCourse = recordReader<OfflineCourse>({
  ...blankGathering,
  stationId: '',
  maxStudents: 0,
  status: '',
  auditStatus: 'PENDING',
})

export function toOfflineCourse(sent: unknown): OfflineCourse {
  const course = readCourse(sent)
  return { ...course, teacher: course.teacher && toStationTeacher(course.teacher) }
}

export type RegistrationStatus = 'REGISTERED' | 'SIGNED_IN' | 'CANCELLED'

export interface OfflineCourseRegistration {
  id: string
  courseId: string
  userId: string
  status: RegistrationStatus
  /** What the ticket's picture says; only the server can read it. */
  qrCode: string | null
  /** Six digits, for when the picture cannot be scanned. */
  verifyCode?: string
  signedAt: string | null
  createdAt: string
  /** In the owner's roster. */
  user?: { nickname?: string }
  /** In the learner's own list. */
  course?: OfflineCourse
}

export interface OfflineCourseReview {
  id: string
  rating: number
  content?: string
  nickname?: string
  avatar?: string
  createdAt: string
}

export interface OfflineEventRegistration {
  status: RegistrationStatus
  qrCode?: string
}

export interface OfflineEvent extends OfflineGathering {
  status: 'DRAFT' | 'PUBLISHED' | 'CANCELLED' | 'FINISHED'
  /** 0 is no limit. */
  maxAttendees: number
  myRegistration?: OfflineEventRegistration
}

export const toOfflineEvent = recordReader<OfflineEvent>({
  ...blankGathering,
  status: 'PUBLISHED',
  maxAttendees: 0,
})

export interface OfflineProduct {
  id: string
  name: string
  price: OfflinePrice
  stock: number
  /** "ACTIVE" while it is on sale. */
  status: string
  isPlatform?: boolean
  station?: StationBrief
}

export const toOfflineProduct = recordReader<OfflineProduct>({
  id: '',
  name: '',
  price: '',
  stock: 0,
  status: '',
})

export interface TeacherBooking {
  id: string
  teacherId: string
  /** 2025-03-05 */
  bookingDate: string
  remark?: string
  courseId?: string
  status: 'PENDING' | 'CONFIRMED' | 'CANCELLED'
}

export type StationDetail = OfflineStation & { courses: OfflineCourse[]; products: OfflineProduct[] }

export const toStationDetail = (sent: object): StationDetail => ({
  ...toOfflineStation(sent),
  courses: listIn(sent, 'courses').map(toOfflineCourse),
  products: listIn(sent, 'products').map(toOfflineProduct),
})

export interface StationHome {
  station: Pick<OfflineStation, 'brandStory' | 'photos'>
  rating: { avg: number; count: number } | null
}

const toRating = recordReader({ avg: 0, count: 0 })

export const toStationHome = (sent: unknown): StationHome => {
  const { station, rating } = Object(sent)
  return { station: Object(station), rating: rating && toRating(rating) }
}

export interface StationPage {
  stations: OfflineStation[]
  total?: number
}

export interface SameCityResources {
  courses: OfflineGathering[]
  events: OfflineGathering[]
  products: OfflineProduct[]
}

export const toSameCityResources = (sent: unknown): SameCityResources => ({
  courses: listIn(sent, 'courses').map(toOfflineCourse),
  events: listIn(sent, 'events').map(toOfflineEvent),
  products: listIn(sent, 'products').map(toOfflineProduct),
})
