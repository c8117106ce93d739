import { describePerson, memberId, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { suMing } from '@server/base/authors'
import { keep } from '@server/base/records'
import { onRoom } from '@server/live/rooms/life'
import { needOnAir, type Room } from '@server/live/rooms/rooms'
import { type MicSeat, type SeatAction, seatPositions } from '@/live/seats/micSeat'

/*
 * applied or invited → PENDING → accepted by the other side → OCCUPIED ⇄ MUTED
 * A seat that is refused, withdrawn, left or ended is gone, and so are all when the live ends.
 */

type Wish = Pick<MicSeat, 'userId' | 'mediaMode' | 'source'>
type Seat = Wish & Pick<MicSeat, 'position' | 'status'> & { roomId: string; readyAt?: number }

/** A guest who was connected and has not said so for this long has closed the app. */
const goneAfter = 60_000

const seats = keep((): Seat[] => [
  { roomId: '6009', userId: suMing.id, position: 1, mediaMode: 'AUDIO', source: 'APPLY', status: 'OCCUPIED' },
  { roomId: '6009', userId: readerId, position: 2, mediaMode: 'AUDIO', source: 'APPLY', status: 'PENDING' },
  { roomId: '6009', userId: memberId, position: 3, mediaMode: 'VIDEO', source: 'INVITE', status: 'PENDING' },
])

onRoom('ended', (room) => {
  seats.records = seats.records.filter(({ roomId }) => roomId !== room.id)
})

export function listSeats(room: Room): Seat[] {
  seats.records = seats.records.filter(({ readyAt = Date.now() }) => Date.now() - readyAt < goneAfter)
  return seats.records
    .filter(({ roomId }) => roomId === room.id)
    .sort((one, other) => one.position - other.position)
}

export const findSeat = (room: Room, userId: string) => listSeats(room).find((one) => one.userId === userId)

export const isSeated = (room: Room, userId: string) =>
  listSeats(room).some((one) => one.userId === userId && one.status !== 'PENDING')

export const rtcUserIdOf = (userId: string) => `u_${userId.replaceAll('-', '')}`

export const describeSeat = ({ roomId, readyAt: _, ...seat }: Seat): MicSeat => ({
  ...seat,
  id: `${roomId}:${seat.userId}`,
  trtcUserId: rtcUserIdOf(seat.userId),
  nickname: describePerson(seat.userId).nickname,
})

/** Without a position, the first that is free. */
export function addSeat(room: Room, wish: Wish, wanted?: number): Seat {
  needOnAir(room)
  if (wish.userId === room.hostId) throw new Refusal('主播无需连麦')
  if (findSeat(room, wish.userId))
    throw new Refusal(wish.source === 'INVITE' ? '对方已在连麦列表中' : '你已在连麦列表中')
  const free = seatPositions.filter((one) => !listSeats(room).some(({ position }) => position === one))
  const position = free.find((one) => !wanted || one === wanted)
  if (!position) throw new Refusal(wanted ? '麦位已被占用' : '当前连麦席位已满')
  const seat: Seat = { ...wish, roomId: room.id, position, status: 'PENDING' }
  seats.records.push(seat)
  return seat
}

export function removeSeat(room: Room, userId: string): void {
  const seat = findSeat(room, userId)
  seats.records = seats.records.filter((one) => one !== seat)
}

export function noteReady(room: Room, userId: string): void {
  const seat = findSeat(room, userId)
  if (!seat || seat.status === 'PENDING') throw new Refusal('你不在麦位上', 403, 403)
  seat.readyAt = Date.now()
}

/** Each action may be sent twice. */
export function manageSeat(room: Room, userId: string, action: SeatAction): void {
  if (action === 'REJECT' || action === 'KICK') {
    removeSeat(room, userId)
    return
  }
  const seat = findSeat(room, userId)
  if (!seat) throw new Refusal('对方已离开麦位', 404, 404)
  if (seat.status !== 'PENDING') {
    if (action !== 'ACCEPT') seat.status = action === 'MUTE' ? 'MUTED' : 'OCCUPIED'
    return
  }
  if (action !== 'ACCEPT') throw new Refusal('对方还没有上麦')
  if (seat.source === 'INVITE') throw new Refusal('邀请须由对方接受')
  seat.status = 'OCCUPIED'
}
