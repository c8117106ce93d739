import { merchantId, newcomerId, practitionerId, readerId } from '@server/base/accounts'
import { withdrawRights } from '@server/base/rights'
import { orders, refundOrder } from '@server/orders/orders'
import { getCoins } from '@server/payments/coins'
import { callAs } from '@server/testing/callAs'
import { payWhatWaits } from '@server/testing/payWhatWaits'
import { afterEach, expect, test, vi } from 'vitest'
import { countMinutes } from './minutes'

afterEach(() => vi.useRealTimers())

const pass = (seconds: number) => vi.setSystemTime(Date.now() + seconds * 1000)

const start = async (userId: string, body: object = {}) =>
  (
    await callAs(userId, 'POST /voice/sessions', {
      scene: 'plaza',
      clientRequestId: crypto.randomUUID(),
      ...body,
    })
  ).data

async function talk(userId: string, seconds: number, context?: object) {
  vi.setSystemTime(Date.now())
  const { session } = await start(userId, context)
  for (let left = seconds; left > 0; left -= 50) {
    pass(Math.min(left, 50))
    await callAs(userId, `POST /voice/sessions/${session.id}/input`)
  }
  const end = () => callAs(userId, `POST /voice/sessions/${session.id}/end`, { clientEstimatedSeconds: 0 })
  await end()
  return (await end()).data.session
}

async function buy(userId: string, type: string, targetId: string) {
  const { data } = await callAs(userId, 'POST /shop/orders', { type, targetId, amount: 1 })
  await callAs(userId, `POST /shop/orders/${data.id}/pay/mini-program-link`)
  payWhatWaits()
  await callAs(userId, `GET /shop/orders/${data.id}/current`)
  return orders.records.find(({ id }) => id === data.id)!
}

test.each([
  ['a begun minute counts', readerId, 61, 'vendor', 2, 0],
  ['coins follow the packs', practitionerId, 330, 'vendor', 4, 16],
  ['a simulated session is free', merchantId, 120, 'mock', 0, 0],
])('%s, once though it is ended twice', async (_, userId, usedSeconds, usageState, minutes, coins) => {
  withdrawRights('practitioner-year') // or his packs would never be touched
  const [hadMinutes, hadCoins] = [countMinutes(userId), getCoins(userId)]
  expect(await talk(userId, usedSeconds)).toMatchObject({ status: 'ended', usedSeconds, usageState })
  expect([hadMinutes - countMinutes(userId), hadCoins - getCoins(userId)]).toEqual([minutes, coins])
})

test('nobody is left owing, and who has nothing left cannot start', async () => {
  await talk(newcomerId, 3600)
  expect(getCoins(newcomerId)).toBeGreaterThanOrEqual(0)
  expect((await start(newcomerId)).error.message).toContain('额度不足')
})

test.each([
  ['the longest talk', readerId, 1800],
  ['what coins are good for', newcomerId, 720],
])('a call ends by itself: %s', async (_, userId, usedSeconds) => {
  const talked = await talk(userId, 7200)
  expect(talked).toMatchObject({ endReason: 'time_used_up', usedSeconds })
})

test('one key is one session, which is its owner’s alone and closes by itself', async () => {
  const { session } = await start(readerId, { clientRequestId: 'c1' })
  expect((await start(readerId, { clientRequestId: 'c1' })).session.id).toBe(session.id)
  expect((await callAs(newcomerId, `POST /voice/sessions/${session.id}/end`)).code).toBe(404)
  pass(7200)
  const [newest] = (await callAs(readerId, 'GET /voice/sessions')).data
  expect(newest).toMatchObject({ id: session.id, endReason: 'idle_timeout', usedSeconds: 60 })
  expect(countMinutes(readerId)).toBe(25)
})

test('a circle’s assistant speaks to its members only', async () => {
  const { error } = await start(newcomerId, { scene: 'circle_assistant', contextId: '103' })
  expect(error).toEqual({ message: '请先加入圈子', retryable: false })
})

test('a report’s minutes serve that report first, and no other', async () => {
  await buy(readerId, 'VOICE_MINUTES', 'r1:R20')
  await talk(readerId, 100, { scene: 'report_dialogue', contextId: 'r1' })
  expect(['r1', 'r2'].map((id) => countMinutes(readerId, id))).toEqual([49, 26])
})

test('a membership goes on from its end, spares the packs, and goes with a refund', async () => {
  const readEnd = async () => Date.parse((await callAs(readerId, 'GET /voice/yunzhu-member')).data.expireAt)
  await buy(readerId, 'YUNZHU_MEMBER', 'MONTHLY')
  const firstEnd = await readEnd()
  const year = await buy(readerId, 'YUNZHU_MEMBER', 'YEARLY')
  expect(((await readEnd()) - firstEnd) / 86_400_000).toBeGreaterThan(364)
  expect((await callAs(readerId, 'GET /voice/my-quota')).data.unlimited).toBe(true)
  await talk(readerId, 100)
  refundOrder(year)
  expect([await readEnd(), countMinutes(readerId)]).toEqual([firstEnd, 326])
})

test('minutes bought with coins last thirty days', async () => {
  const pack = { kind: 'VOICE_MINUTES', resourceId: 'circle-1', packKey: 'T10', expectedRevision: 'r1' }
  await callAs(readerId, 'POST /coin/digital/purchase', { ...pack, requestId: 'request-1' })
  pass(29 * 86_400)
  expect(countMinutes(readerId, 'circle-1')).toBe(36)
  pass(2 * 86_400)
  expect(countMinutes(readerId, 'circle-1')).toBe(26)
})

test('a device that is given away takes neither topic nor talks along, and its code serves once', async () => {
  const device = '/voice/devices/device-1'
  const accept = (userId: string, body: object) => callAs(userId, 'POST /voice/devices/transfer/accept', body)
  expect(
    (await callAs(newcomerId, 'POST /voice/devices/activate', { activationCode: '305718' })).message,
  ).toContain('他人')
  await callAs(readerId, `PUT ${device}/handoff`, { scene: 'plaza' })
  const { data: stale } = await callAs(readerId, `POST ${device}/transfer`)
  pass(25 * 3600)
  expect((await accept(newcomerId, stale)).code).toBe(400)

  await callAs(readerId, `PUT ${device}/handoff`, { scene: 'plaza' })
  const { data: gift } = await callAs(readerId, `POST ${device}/transfer`)
  expect([(await accept(newcomerId, gift)).code, (await accept(merchantId, gift)).code]).toEqual([200, 400])
  expect(await callAs(newcomerId, `GET ${device}/handoff`)).toMatchObject({ code: 200, data: null })
  expect((await callAs(readerId, `POST ${device}/unbind`)).code).toBe(404)
  expect(JSON.stringify(await callAs(readerId, 'GET /voice/sessions'))).not.toContain('"device"')
})
