import { keep } from '@server/base/records'
import { recordEvent } from './events'
import type { Room } from './rooms'

/** Who has not been heard of for so long has gone. */
const leaseTime = 60_000

const leases = keep((): { roomId: string; viewerId: string; until: number }[] => [])

const listLeases = (room: Room) =>
  leases.records.filter(({ roomId, until }) => roomId === room.id && until > Date.now())

export const countOnline = (room: Room) =>
  room.status === 'LIVING' ? room.seeded.online + listLeases(room).length : 0

/** True when there was one. */
function dropLease(room: Room, viewerId: string): boolean {
  const lease = listLeases(room).find((one) => one.viewerId === viewerId)
  leases.records = leases.records.filter((one) => one !== lease && one.until > Date.now())
  return Boolean(lease)
}

/** A viewer has come, or is still there. */
export function markPresent(room: Room, viewerId: string): void {
  const wasThere = dropLease(room, viewerId)
  leases.records.push({ roomId: room.id, viewerId, until: Date.now() + leaseTime })
  if (!wasThere) recordEvent(room, viewerId, { kind: 'enter', online: countOnline(room) })
}

export function markAbsent(room: Room, viewerId: string): void {
  if (dropLease(room, viewerId)) recordEvent(room, viewerId, { kind: 'leave', online: countOnline(room) })
}
