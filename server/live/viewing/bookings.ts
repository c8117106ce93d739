import { Refusal } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'
import type { CatalogueLive } from '@server/catalogue/lives'
import type { BookingState } from '@/content/live/liveRoom'

export const bookings = keep((): { roomId: string; userId: string }[] => [])

export function describeBooking({ id, status, viewerCount }: CatalogueLive, userId?: string): BookingState {
  const made = bookings.records.filter(({ roomId }) => roomId === id)
  return {
    booked: made.some((booking) => booking.userId === userId),
    bookingCount: (status === 'upcoming' ? viewerCount : 0) + made.length,
  }
}

export function setBooking({ id: roomId, status }: CatalogueLive, userId: string, isBooked: boolean): void {
  if (isBooked && status !== 'upcoming') throw new Refusal('直播已开始，无需预约')
  bookings.records = bookings.records.filter((one) => one.roomId !== roomId || one.userId !== userId)
  if (isBooked) bookings.records.push({ roomId, userId })
}

addPersonalData('follows', 'liveBookings', ownRecords(bookings))
