import { Refusal } from '@server/base/answers'
import { keep } from '@server/base/records'
import { type Said, storeMessage, toGroup } from './messages'

interface Room {
  mayEnter(userId: string): boolean
  listeners: Set<string>
}

/** The groups of live rooms: they have listeners in place of members, and only the server speaks in them. */
const rooms = keep(() => new Map<string, Room>())

/** Call it before the room's group id is handed out. Opening it again changes nothing. */
export function openRoom(groupId: string, mayEnter: Room['mayEnter'] = () => true): void {
  if (!rooms.records.has(groupId)) rooms.records.set(groupId, { mayEnter, listeners: new Set() })
}

export function enterRoom(groupId: string, userId: string): void {
  const room = rooms.records.get(groupId)
  if (!room?.mayEnter(userId)) throw new Refusal('无法进入这个直播间', 403, 403)
  room.listeners.add(userId)
}

/** False when the group is no room. */
export function leaveRoom(groupId: string, userId: string): boolean {
  rooms.records.get(groupId)?.listeners.delete(userId)
  return rooms.records.has(groupId)
}

/** A comment as `text`, a gift as `data`. It reaches all who listen now, its sender too. */
export function postToRoom(groupId: string, fromId: string, said: Said): void {
  storeMessage(fromId, toGroup(groupId), said, [...(rooms.records.get(groupId)?.listeners ?? [])])
}
