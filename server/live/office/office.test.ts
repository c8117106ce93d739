import { practitionerId, readerId, teaMasterId } from '@server/base/accounts'
import { sumLedger } from '@server/base/ledger'
import { listNotifications } from '@server/base/notify'
import { countOnline, markAbsent, markPresent } from '@server/live/rooms/audience'
import { recordEvent } from '@server/live/rooms/events'
import { addRoom, endRoom, startRoom } from '@server/live/rooms/life'
import { needOwnRoom } from '@server/live/rooms/rooms'
import { callAs } from '@server/testing/callAs'
import { afterEach, expect, test, vi } from 'vitest'
import { describeEarnings } from './earnings'
import { describeOverview, listTrend } from './figures'

afterEach(() => void vi.useRealTimers())

const passMinutes = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000)

test.each<[string, object?]>([
  ['DELETE /live/rooms/6003'],
  ['PUT /live/rooms/6003/products', { productIds: [] }],
  ['GET /live/rooms/6010/dashboard/overview'],
  ['GET /live/rooms/6010/compare'],
  ['POST /live/reviews/live-review-1/reply', { reply: '多谢' }],
])('%s is for the host alone', async (call, body) => {
  expect(await callAs(readerId, call, body)).toMatchObject({ code: 403 })
  expect(await callAs(practitionerId, call, body)).toMatchObject({ code: 200 })
})

test('figures and earnings follow what happened in the room, and leave their period in time', () => {
  vi.setSystemTime(Date.now())
  const room = addRoom({ hostId: readerId, circleId: '101', title: '试讲' })
  startRoom(room)
  for (const viewer of ['one', 'other']) markPresent(room, viewer)
  passMinutes(0.5)
  markAbsent(room, 'other')
  passMinutes(1)
  recordEvent(room, 'one', { kind: 'gift', giftId: 'tea', name: '清茶', quantity: 4, totalCoin: 40 })
  recordEvent(room, 'one', { kind: 'sale', orderId: 'o', productId: '5007', quantity: 1, amount: 128 })
  const balance = sumLedger(readerId, 'income')
  endRoom(room)
  endRoom(room)
  expect(sumLedger(readerId, 'income') - balance).toBeCloseTo(14.8)

  expect(describeOverview(room)).toMatchObject({ viewCount: 2, peakOnline: 2, gmv: 128, totalGiftCoin: 40 })
  expect(listTrend(room)).toMatchObject([
    { online: 2, orders: 0 },
    { online: 1, orders: 1 },
  ])
  expect(describeEarnings(readerId).stats).toMatchObject({ reward: 2, goods: 12.8, total: 14.8, gmv: 128 })
  passMinutes(8 * 1440)
  expect(describeEarnings(readerId).stats).toMatchObject({ total: 0, trend: -100 })
  expect(describeEarnings(readerId, '30d').stats.total).toBe(14.8)
})

test('what a live has earned stays when the live is deleted', async () => {
  await callAs(practitionerId, 'DELETE /live/rooms/6011')
  const { records } = describeEarnings(practitionerId, '90d')
  expect(records.map(({ live }) => live)).toContain('大运与流年怎么合看')
})

test('a host who has switched them off gets neither comments nor a replay', async () => {
  const privacy = { allowComment: false, autoRecord: false }
  await callAs(teaMasterId, 'PUT /live/settings', { profile: { name: '茶室' }, privacy })
  const answer = await callAs(readerId, 'POST /live/rooms/6009/comment', { content: '好茶' })
  expect(answer).toMatchObject({ message: '主播已关闭评论' })
  const room = needOwnRoom('6009', teaMasterId)
  endRoom(room)
  expect(room.isRecorded).toBe(false)
})

test('a host is told by the switches of their settings, and shows how many watch only to whom they wish', async () => {
  const room = needOwnRoom('6009', teaMasterId)
  const come = () => callAs(readerId, 'POST /live/rooms/6009/presence', { clientSessionId: 'a-phone-of-one' })
  const listTitles = () => listNotifications(teaMasterId).map(({ title }) => title)
  await callAs(teaMasterId, 'PUT /live/settings', {
    profile: { name: '茶室' },
    notify: { newViewer: true, reward: false, comment: true, order: true },
    privacy: { showViewCount: false },
  })
  const before = listTitles().length
  expect(await come()).toMatchObject({ data: { onlineCount: 0 } })
  markAbsent(room, readerId)
  await come()
  await callAs(readerId, 'POST /live/rooms/6009/comment', { content: '好茶' })
  recordEvent(room, readerId, { kind: 'gift', giftId: '1', name: '清茶', quantity: 1, totalCoin: 1 })
  recordEvent(room, readerId, { kind: 'sale', orderId: '1', productId: '5014', quantity: 1, amount: 12 })
  expect(listTitles().length - before).toBe(3)

  const seenBy = async (userId: string) => (await callAs(userId, 'GET /live/rooms/6009')).data
  expect(await seenBy(readerId)).toMatchObject({ onlineCount: 0 })
  expect(await seenBy(teaMasterId)).toMatchObject({ onlineCount: countOnline(room) })
})
