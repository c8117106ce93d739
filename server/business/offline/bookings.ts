import { toBeijingDate } from '@server/base/beijingTime'
import { fellows } from '@server/base/fellows'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'

/** A learner's wish to meet a teacher at the station. It waits for the owner. */
export interface Booking {
  id: string
  stationId: string
  teacherId: string
  userId: string
  /** 2025-03-05, in Beijing. */
  bookingDate: string
  remark?: string
  status: 'PENDING' | 'CONFIRMED' | 'CANCELLED'
  createdAt: string
}

const rows: [teacherId: string, inDays: number, status: Booking['status'], remark?: string][] = [
  ['9881', 2, 'PENDING', '孩子十岁，想请先生看看从《论语》哪一篇读起合适。下午三点以后都可以。'],
  ['9882', 5, 'PENDING', '临了半年《勤礼碑》，带二十张日课来，请老师指点。'],
  ['9883', 3, 'CONFIRMED', '家里有一部旧抄本家谱，虫蛀得厉害，想问问该怎么保存。'],
  ['9881', -4, 'CONFIRMED'],
  ['9882', -2, 'CANCELLED', '想约一次晚间的课。'],
]

export const bookings = keep((): Booking[] =>
  rows.map(([teacherId, inDays, status, remark], index) => ({
    id: String(9951 + index),
    stationId: '9808',
    teacherId,
    userId: fellows[index * 3].id,
    bookingDate: toBeijingDate(daysAgo(-inDays)),
    remark,
    status,
    createdAt: daysAgo(0.2 + index * 1.7),
  })),
)
addPersonalData('learning', 'teacherBookings', ownRecords(bookings))
