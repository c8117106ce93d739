import { Refusal } from '@server/base/answers'
import { keep } from '@server/base/records'
import { findRoom, type Room } from '@server/live/rooms/rooms'
import { findSeat, isSeated, rtcUserIdOf } from '@server/live/seats/seats'
import type { OwnReport, PeerReport } from '@/platform/rtc/roomReports'

/** Who has not reported for so long has left. */
const goneAfter = 15_000

export interface Ticket {
  roomId: string
  userId: string
  /** Only of somebody who has entered with it. */
  report?: OwnReport & { at: number }
}

/** By their signature. */
const tickets = keep(() => new Map<string, Ticket>())

export const mayEnter = (room: Room, userId: string): boolean =>
  room.status === 'LIVING' && (userId === room.hostId || isSeated(room, userId))

/** Answers the signature. */
export function issueTicket(room: Room, userId: string): string {
  const signature = crypto.randomUUID()
  tickets.records.set(signature, { roomId: room.id, userId })
  return signature
}

/** A ticket holds only as long as the live and the seat do. */
export function needTicket(signature: string): { ticket: Ticket; room: Room } {
  const ticket = tickets.records.get(signature)
  const room = ticket && findRoom(ticket.roomId)
  if (!room || !mayEnter(room, ticket.userId)) throw new Refusal('无法进入连麦房间', 403, 403)
  return { ticket, room }
}

export const dropTicket = (signature: string): void => void tickets.records.delete(signature)

/** Who is in the real-time room now. */
export const listPresent = (room: Room) =>
  [...tickets.records.values()].flatMap(({ roomId, userId, report }) =>
    roomId === room.id && report && Date.now() - report.at < goneAfter && mayEnter(room, userId)
      ? [{ ...report, userId }]
      : [],
  )

/** A person is in a room once: entering takes the place of their earlier stay, as after a reload. */
export function exchangeReports(signature: string, report: OwnReport): PeerReport[] {
  const { ticket, room } = needTicket(signature)
  for (const [key, { roomId, userId, report: earlier }] of tickets.records)
    if (key !== signature && earlier && roomId === room.id && userId === ticket.userId) dropTicket(key)
  ticket.report = { ...report, at: Date.now() }
  return listPresent(room)
    .filter(({ userId }) => userId !== ticket.userId)
    .map(({ userId, visit, hasVideo, descriptions }) => ({
      visit,
      userId: rtcUserIdOf(userId),
      hasVideo: hasVideo && findSeat(room, userId)?.mediaMode !== 'AUDIO',
      isSilenced: findSeat(room, userId)?.status === 'MUTED',
      description: descriptions[report.visit],
    }))
}
