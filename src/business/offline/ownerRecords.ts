import { recordReader } from '@/core/server/recordReader'
import type { OfflinePrice } from './offlineRecords'

/** Only what was paid through the platform; what is paid at the door is in the station's own books. */
export interface StationRevenueDashboard {
  activeCourses?: number
  monthOrders?: number
  monthRevenue?: OfflinePrice
  onlineCollectionEnabled?: boolean
  totalRevenue?: OfflinePrice
  totalStationIncome?: OfflinePrice
  settledAmount?: OfflinePrice
}

export interface StationBrand {
  brandStory: string
  photos: string[]
  featuredTeacherIds: string[]
}

export interface CoursePlan {
  title: string
  intro: string
  teacherId: string
  price: number
  maxStudents: number
  /** 2025-03-08T09:00:00, on the station's clock, which is Beijing's. */
  startTime: string
  endTime: string
  location: string
}

export interface StationCalendarEntry {
  /** "course", "event", or any other for a booking. */
  kind: string
  id: string
  title: string
  status?: string
  startTime?: string
  endTime?: string
}

export interface SignedLecturer {
  id: string
  userId: string
  user?: { nickname?: string; avatar?: string }
  lecturerLevel: string
  enrolledStations: { stationId: string }[]
  joinYear?: number
}

export const toSignedLecturer = recordReader<SignedLecturer>({
  id: '',
  userId: '',
  lecturerLevel: '',
  enrolledStations: [{ stationId: '' }],
})

export interface StationOrder {
  id: string
  /** A key of `stationOrderTypeLabels`. */
  orderType: string
  status?: string
  amount: OfflinePrice
  stationIncome: OfflinePrice
  createdAt: string
}

export const stationOrderTypeLabels: Record<string, string> = {
  OFFLINE_COURSE: '线下课',
  PRODUCT: '商品自提',
  SERVICE: '服务',
  TEACHER_BOOKING: '讲师预约',
}

export interface StationSettlement {
  id: string
  /** 2025-03 */
  period: string
  totalIncome: OfflinePrice
  platformShare: OfflinePrice
  stationShare: OfflinePrice
  /** Somebody has marked it; that does not say that money has arrived. */
  settled: boolean
  settledAt?: string
}
