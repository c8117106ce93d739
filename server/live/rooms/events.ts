import { daysAgo, keepShared } from '@server/base/records'
import { firstEvents } from './firstEvents'
import type { Room } from './rooms'

type Happening =
  /** `online` counts all who are in the room after it. A visitor's `userId` is any key of their device. */
  | { kind: 'enter' | 'leave'; online: number }
  | { kind: 'like'; count: number }
  /** `givenCoin` of the coins were themselves a gift to the giver, and bring the host nothing. */
  | { kind: 'gift'; giftId: string; name: string; quantity: number; totalCoin: number; givenCoin?: number }
  /** `amount` in yuan. */
  | { kind: 'sale'; orderId: string; productId: string; quantity: number; amount: number }

export type RoomEvent = Happening & { id: string; roomId: string; userId: string; createdAt: string }

/** What has happened in the rooms, besides comments: every figure of a room is counted from it. */
export const roomEvents = keepShared<RoomEvent>()
roomEvents.sow(firstEvents)

type Listener = (room: Room, event: RoomEvent) => void
const listeners: Listener[] = []

/** For whoever is to be told at once. */
export const onRoomEvent = (listener: Listener): void => void listeners.push(listener)

export function recordEvent<Given extends Happening>(room: Room, userId: string, happening: Given) {
  const event = { ...happening, id: crypto.randomUUID(), roomId: room.id, userId, createdAt: daysAgo(0) }
  roomEvents.records.push(event)
  for (const listener of listeners) listener(room, event)
  return event
}

/** The oldest first. */
export const listEvents = <Kind extends RoomEvent['kind']>(room: Room, kind: Kind) =>
  roomEvents.records.filter(
    (event): event is RoomEvent & { kind: Kind } => event.roomId === room.id && event.kind === kind,
  )

export function countFigures(room: Room) {
  const { views, peakOnline, likes } = room.seeded
  const entries = listEvents(room, 'enter')
  return {
    views: views + new Set(entries.map(({ userId }) => userId)).size,
    peakOnline: Math.max(peakOnline, ...entries.map(({ online }) => online)),
    likes: listEvents(room, 'like').reduce((sum, { count }) => sum + count, likes),
    giftCoin: listEvents(room, 'gift').reduce((sum, { totalCoin }) => sum + totalCoin, 0),
  }
}
