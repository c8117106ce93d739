import { memberId, poetId, practitionerId, readerId, teaMasterId } from '@server/base/accounts'
import { listNotifications } from '@server/base/notify'
import { switchesOf } from '@server/base/notifySwitches'
import { addMember } from '@server/circles/browse/memberships'
import { callAs } from '@server/testing/callAs'
import { afterEach, expect, test, vi } from 'vitest'
import { countOnline, markAbsent, markPresent } from './audience'
import { recordEvent } from './events'
import { addRoom, endRoom, replayDelay, startRoom } from './life'

afterEach(() => vi.useRealTimers())

const pass = (ms: number) => vi.setSystemTime(Date.now() + ms)
const announce = (given = {}) => addRoom({ hostId: practitionerId, circleId: '110', title: '夜谈', ...given })
const read = (call: string) => callAs(readerId, `GET ${call}`)
const listed = async (call: string) => JSON.stringify(await read(call)).includes('"title":"夜谈"')

test('a room is announced, booked, on air, over and a replay, and every answer follows it', async () => {
  const room = announce()
  await callAs(readerId, `POST /live/rooms/${room.id}/book`)
  await callAs(readerId, `POST /live/rooms/${room.id}/book`)
  expect(await read(`/live/preview/${room.id}`)).toMatchObject({ data: { isBooked: true, bookedCount: 1 } })
  expect(await read(`/live/rooms/${room.id}/play-url`)).toMatchObject({ message: '直播尚未开始' })

  pass(0)
  startRoom(room)
  expect(listNotifications(readerId)[0]).toMatchObject({ content: '夜谈', targetId: room.id })
  for (const viewer of ['one', 'other', 'one']) markPresent(room, viewer)
  markAbsent(room, 'other')
  expect(countOnline(room)).toBe(1)
  recordEvent(room, readerId, { kind: 'like', count: 3 })
  pass(600_000)
  expect(countOnline(room)).toBe(0)

  await callAs(practitionerId, `PUT /live/rooms/${room.id}/end`)
  expect(await read(`/live/end/${room.id}`)).toMatchObject({
    data: { room: { viewerCount: 2, peakViewers: 2, likeCount: 3, duration: 600, hasReplay: false } },
  })
  expect([await listed('/live/rooms'), await listed('/live/replays')]).toEqual([false, false])

  pass(replayDelay)
  expect(await listed('/live/replays')).toBe(true)
  expect(await read(`/live/replay/${room.id}`)).toMatchObject({ data: { duration: '00:10:00' } })
})

test('a circle hears of its live once, also who has not booked it; who wants no such news is left in peace', async () => {
  const newsOf = (userId: string) =>
    listNotifications(userId).flatMap(({ title, content }) => (content === '夜谈' ? title : []))
  const room = announce({ circleId: '101' })
  await callAs(readerId, `POST /live/rooms/${room.id}/book`)
  addMember('101', poetId)
  switchesOf(poetId).live = false
  startRoom(room)
  expect([memberId, readerId, poetId, practitionerId].map(newsOf)).toEqual([
    ['沈砚秋在圈子里开播了'],
    ['你预约的沈砚秋的直播开始了'],
    [],
    [],
  ])
})

test('a room begins once, and a host has one on air at a time', () => {
  const room = announce()
  startRoom(room)
  expect(() => startRoom(room)).toThrow('直播已经开始了')
  expect(() => startRoom(announce())).toThrow('还在直播中')
  endRoom(room)
  expect(() => startRoom(room)).toThrow('不能再次开播')
})

test('only its host ends a room, and may say so twice', async () => {
  expect(await callAs(readerId, 'PUT /live/rooms/6009/end')).toMatchObject({ code: 403 })
  for (const _ of [1, 2])
    expect(await callAs(teaMasterId, 'PUT /live/rooms/6009/end')).toMatchObject({ data: { status: 'ENDED' } })
})

test.each([
  [{ visibility: 'CIRCLE_ONLY', circleId: 'closed' }, 403],
  [{ selfOnly: true }, 404],
  [{ removed: true }, 404],
])('a room with %o is kept from a stranger, but not from its host', async (given, code) => {
  const { id } = announce(given)
  expect(await listed('/live/rooms')).toBe(false)
  for (const call of [`GET /live/rooms/${id}`, `GET /live/preview/${id}`, `POST /live/rooms/${id}/book`])
    expect(await callAs(readerId, call)).toMatchObject({ code })
  expect(await callAs(practitionerId, `GET /live/rooms/${id}`)).toMatchObject({ code: 200 })
})
