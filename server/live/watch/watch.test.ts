import { classicistId, needAccount, practitionerId, readerId, teaMasterId } from '@server/base/accounts'
import { sumLedger } from '@server/base/ledger'
import { mute, setRules } from '@server/live/console/moderation'
import { endRoom } from '@server/live/rooms/life'
import { findRoom } from '@server/live/rooms/rooms'
import { addOrder, markPaid, refundOrder } from '@server/orders/orders'
import { addCoins, getCoins, spendCoins } from '@server/payments/coins'
import { callAs } from '@server/testing/callAs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

beforeEach(() => void vi.setSystemTime('2027-03-05T12:00:00'))
afterEach(() => vi.useRealTimers())

const room = () => findRoom('6009')!
const pass = (seconds: number) => vi.setSystemTime(Date.now() + seconds * 1000)

const setLimits = (userId: string, singleLimitCoin: number, dailyLimitCoin: number) =>
  callAs(userId, 'PUT /live/gift-spending-preference', { singleLimitCoin, dailyLimitCoin })
const give = (userId: string, giftId: string, idempotencyKey: string = crypto.randomUUID(), quantity = 1) =>
  callAs(userId, 'POST /live/rooms/6009/gifts', { giftId, quantity, idempotencyKey })

test('a gift is charged once for its key, also when the live has ended since, and the host earns from it', async () => {
  addCoins(practitionerId, 100)
  spendCoins(practitionerId, 100) // what was given went first, and brings no host an income
  const coins = getCoins(practitionerId)
  await setLimits(practitionerId, 50, 50)
  const first = await give(practitionerId, 'inkstone', 'live-gift:6009:a')
  expect((await callAs(teaMasterId, 'GET /live/console/6009')).data.stats.totalGift).toBe(50)
  endRoom(room())
  expect(await give(practitionerId, 'inkstone', 'live-gift:6009:a')).toEqual(first)
  expect(getCoins(practitionerId)).toBe(coins - 50)
  expect(sumLedger(teaMasterId, 'income', 'earning')).toBe(2.5)
})

test('gifts stay within the limits for one gift and for the day, and within the coins', async () => {
  const tell = async (giftId: string, quantity = 1) =>
    (await give(classicistId, giftId, undefined, quantity)).message
  addCoins(classicistId, 30 - getCoins(classicistId))
  expect(await tell('tea')).toBe('请先完成消费保护设置')
  await setLimits(classicistId, 20, 25)
  expect(await tell('tea', 3)).toContain('单次上限')
  expect(await tell('tea', -1)).toContain('1 到 999')
  expect(await tell('brush')).toBe('success')
  expect(await tell('tea')).toContain('每日上限')
  pass(86_400)
  expect((await give(classicistId, 'brush')).code).toBe(302001)
  expect(await tell('tea')).toBe('success')
})

test.each([
  ['who is not verified', '', '请先完成实名认证与年龄核验。'],
  ['a minor', '110105201503050012', '未成年人禁止直播打赏。'],
  ['a verified adult', '11010519491231002X', 'success'],
])('the gift of %s', async (_, idCard, message) => {
  if (idCard) await callAs(readerId, 'POST /identity/verify', { name: '林砚', idCard })
  await setLimits(readerId, 10, 10)
  expect((await give(readerId, 'osmanthus')).message).toBe(message)
})

test.each<[string, string | undefined, () => unknown, boolean[]]>([
  ['a visitor', undefined, () => {}, [false, false, false]],
  ['a viewer', readerId, () => {}, [true, true, true]],
  ['the host', teaMasterId, () => {}, [true, true, false]],
  ['who is muted', readerId, () => mute(room(), readerId), [false, true, true]],
  [
    'who does not follow',
    classicistId,
    () => setRules(room(), { slowModeSeconds: 0, followersOnly: true }),
    [false, true, true],
  ],
  ['who comes too late', readerId, () => endRoom(room()), [false, false, false]],
])('whether %s may comment, like and give', async (_, userId, prepare, rights) => {
  prepare()
  const { viewer } = (await callAs(userId, 'GET /live/rooms/6009/watch-context')).data
  expect([viewer.canComment, viewer.canLike, viewer.canGift]).toEqual(rights)
})

test('a person counts once and a visitor by their page, until they leave or fall silent', async () => {
  const say = async (userId: string | undefined, page: string, call = 'presence') =>
    (await callAs(userId, `POST /live/rooms/6009/${call}`, { clientSessionId: `live-page-${page}` })).data
      .onlineCount - room().seeded.online
  await say(readerId, 'a')
  expect(await say(readerId, 'b')).toBe(1)
  await say(undefined, 'c')
  expect(await say(undefined, 'd')).toBe(3)
  expect(await say(undefined, 'c', 'presence/leave')).toBe(2)
  pass(61)
  expect(await say(undefined, 'd')).toBe(1)
})

test('the host has a tenth of what the room sells, also of what is paid or refunded after its end', () => {
  const income = () => sumLedger(teaMasterId, 'income') - before
  const before = sumLedger(teaMasterId, 'income')
  function buy(targetId: string) {
    const source = { sourceContentType: 'LIVE', sourceContentId: '6009' }
    const goods = { type: 'PRODUCT', targetId, title: '', cover: '', amount: 100 }
    const order = addOrder(needAccount(readerId), { ...goods, ...source })
    markPaid(order, 'ALIPAY', order.id)
    return order
  }
  buy('5020') // not of this room
  const early = buy('5014')
  endRoom(room())
  expect(income()).toBe(10)
  buy('5013')
  expect(income()).toBe(20)
  refundOrder(early)
  expect(income()).toBe(10)
})
