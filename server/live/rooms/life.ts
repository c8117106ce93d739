import { describePerson } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { later } from '@server/base/later'
import { notify } from '@server/base/notify'
import { daysAgo } from '@server/base/records'
import { listMembers } from '@server/circles/browse/memberships'
import { completeRoom } from './blankRoom'
import { bookings, listBookers } from './bookings'
import {
  deletedRooms,
  isOver,
  listRoomsOf,
  type NewRoom,
  needOnAir,
  type Room,
  rooms,
  roomTarget,
} from './rooms'

/*
 * addRoom → WAITING → startRoom → LIVING → endRoom → ENDED → (by itself, if recorded) → REPLAY
 * Whether the caller may is asked before, with `needOwnRoom`.
 */

export const replayDelay = 10_000

type Listener = (room: Room) => void
const listeners = { started: [] as Listener[], ended: [] as Listener[] }

/** For what else begins and ends with a live, such as its minutes and its seats. */
export const onRoom = (step: keyof typeof listeners, listener: Listener): void =>
  void listeners[step].push(listener)

export function addRoom(given: NewRoom): Room {
  const room = completeRoom(given)
  rooms.records.unshift(room)
  return room
}

function tell(userIds: string[], room: Room, title: string, leadsToRoom: boolean): void {
  const notice = {
    type: 'SYSTEM' as const,
    category: 'LIVE',
    fromUserId: room.hostId,
    title,
    content: room.title,
  }
  for (const userId of userIds) notify(userId, { ...notice, ...(leadsToRoom && roomTarget(room)) })
}

/** Whoever is in the circle hears of its lives, and those who have booked this one that it is theirs. */
function tellOfStart(room: Room): void {
  const { nickname } = describePerson(room.hostId)
  const bookers = listBookers(room)
  const others = listMembers(room.circleId).flatMap(({ userId }) => (bookers.includes(userId) ? [] : userId))
  tell(bookers, room, `你预约的${nickname}的直播开始了`, true)
  tell(others, room, `${nickname}在圈子里开播了`, true)
}

export function startRoom(room: Room): void {
  if (room.removed) throw new Refusal('直播间已被下架，无法开播')
  if (room.status !== 'WAITING')
    throw new Refusal(isOver(room) ? '直播已结束，不能再次开播' : '直播已经开始了')
  const running = listRoomsOf(room.hostId).find(({ status }) => status === 'LIVING')
  if (running) throw new Refusal(`「${running.title}」还在直播中，请先结束它`)
  room.status = 'LIVING'
  room.startTime = daysAgo(0)
  tellOfStart(room)
  for (const listener of listeners.started) listener(room)
}

/** Ending it again changes nothing, so that a host whose answer was lost gets out. */
export function endRoom(room: Room): void {
  if (isOver(room)) return
  needOnAir(room)
  room.status = 'ENDED'
  room.endTime = daysAgo(0)
  room.featuredProductId = undefined
  for (const listener of listeners.ended) listener(room)
  if (room.isRecorded)
    later(`生成回放：${room.title}`, () => Object.assign(room, { status: 'REPLAY' }), replayDelay)
}

export function removeRoom(room: Room): void {
  if (room.status === 'LIVING') throw new Refusal('直播进行中，请先结束再删除')
  if (room.status === 'WAITING') tell(listBookers(room), room, '你预约的直播已取消', false)
  bookings.records = bookings.records.filter(({ roomId }) => roomId !== room.id)
  rooms.records = rooms.records.filter((one) => one !== room)
  deletedRooms.records.push(room)
}
