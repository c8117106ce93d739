import { Refusal } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'
import type { BookingState } from '@/live/service/liveRoom'
import { isOver, type Room } from './rooms'

export const bookings = keep((): { roomId: string; userId: string }[] => [])

export const listBookers = (room: Room) =>
  bookings.records.filter(({ roomId }) => roomId === room.id).map(({ userId }) => userId)

export function describeBooking(room: Room, userId = ''): BookingState {
  const bookers = listBookers(room)
  return { booked: bookers.includes(userId), bookingCount: room.seeded.bookings + bookers.length }
}

export function setBooking(room: Room, userId: string, isBooked: boolean): void {
  if (isBooked && room.status !== 'WAITING')
    throw new Refusal(isOver(room) ? '直播已结束，无法预约' : '直播已开始，无需预约')
  bookings.records = bookings.records.filter((one) => one.roomId !== room.id || one.userId !== userId)
  if (isBooked) bookings.records.push({ roomId: room.id, userId })
}

addPersonalData('follows', 'liveBookings', ownRecords(bookings))
