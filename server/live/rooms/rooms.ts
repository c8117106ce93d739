import { Refusal } from '@server/base/answers'
import { keep } from '@server/base/records'
import { toTarget } from '@server/catalogue/catalogue'
import { recordingAddress } from '@server/catalogue/films'
import { findMember } from '@server/circles/browse/memberships'
import { firstRooms } from './firstRooms'
import type { Room } from './roomRecord'

export type * from './roomRecord'

export const rooms = keep(firstRooms)

/** Nobody can open them, but what they have earned still counts. */
export const deletedRooms = keep((): Room[] => [])

export const listRoomsEverMade = () => [...rooms.records, ...deletedRooms.records]

export const findRoom = (id: string) => rooms.records.find((room) => room.id === id)

export const listRoomsOf = (hostId: string) => rooms.records.filter((room) => room.hostId === hostId)

/** For its comments, marks and notifications. */
export const roomTarget = ({ id }: Room) => toTarget('live', id)

export const chatGroupOf = ({ id }: Room) => `live_${id}`

export const isOver = ({ status }: Room) => status === 'ENDED' || status === 'REPLAY'

export const secondsOnAir = ({ status, startTime = '', endTime }: Room) =>
  status === 'WAITING'
    ? 0
    : Math.floor(((endTime ? Date.parse(endTime) : Date.now()) - Date.parse(startTime)) / 1000)

export const replayUrlOf = (room: Room) =>
  room.status === 'REPLAY'
    ? (room.recordingUrl ?? recordingAddress(Math.max(1, secondsOnAir(room))))
    : undefined

const isHidden = ({ selfOnly, removed }: Room) => selfOnly || removed

export const maySee = (room: Room, userId: string | undefined): boolean =>
  room.hostId === userId ||
  (!isHidden(room) && (room.visibility === 'PLATFORM' || !!findMember(room.circleId, userId)))

/** What lists show this person: not what is hidden, even from its host, nor an end without a replay. */
export const listShownRooms = (userId: string | undefined) =>
  rooms.records.filter((room) => !isHidden(room) && room.status !== 'ENDED' && maySee(room, userId))

export const startOf = ({ startTime, createdAt }: Room) => Date.parse(startTime ?? createdAt)
const rankOf = ({ status }: Room) => ['LIVING', 'WAITING', 'ENDED', 'REPLAY'].indexOf(status)

/** On air first, then the next to come, then the latest that are over. */
export function inListOrder(one: Room, other: Room): number {
  if (isOver(one) && isOver(other)) return startOf(other) - startOf(one)
  return rankOf(one) - rankOf(other) || (one.status === 'WAITING' ? startOf(one) - startOf(other) : 0)
}

const noSuchRoom = () => new Refusal('直播间不存在', 404, 404)

/** For a viewer, who may be a visitor. */
export function needRoom(id: string, userId: string | undefined): Room {
  const room = findRoom(id)
  if (room && maySee(room, userId)) return room
  throw room && !isHidden(room) ? new Refusal('这场直播仅圈内成员可见', 403, 403) : noSuchRoom()
}

/** For whatever changes a room, or reads its key or its figures: only its host may. */
export function needOwnRoom(id: string, userId: string): Room {
  const room = findRoom(id)
  if (!room) throw noSuchRoom()
  if (room.hostId !== userId) throw new Refusal('只有主播本人可以操作这个直播间', 403, 403)
  return room
}

export function needOnAir(room: Room): void {
  if (room.status !== 'LIVING') throw new Refusal(isOver(room) ? '直播已结束' : '直播尚未开始')
}
