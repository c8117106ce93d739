import { poetId, practitionerId, readerId } from '@server/base/accounts'
import { addCoins, getCoins } from '@server/payments/coins'
import { callAs } from '@server/testing/callAs'
import { afterEach, expect, test, vi } from 'vitest'

afterEach(() => void vi.useRealTimers())

const asHost = (call: string, body?: object) => callAs(practitionerId, call, body)
const draft = { title: '月令怎么看', circleId: '101' }
const passMinutes = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000)

test.each<[string, string, object]>([
  ['你在本圈没有这项权限', readerId, { circleId: '103' }],
  ['全平台发布需先完成实名认证，或改为仅本圈可见', poetId, { circleId: '112', visibility: 'PLATFORM' }],
  ['开播时间必须晚于当前时间', practitionerId, { startTime: '2001-01-01T12:00:00.000Z' }],
  ['预告需要首图和直播介绍', practitionerId, { startTime: '2999-01-01T12:00:00.000Z' }],
  ['收费金额应在 0.01 到 9999 元之间', practitionerId, { chargeType: 'PAID', chargePrice: 0.001 }],
  ['有商品已下架，请移除后重试', practitionerId, { productIds: ['5001', 'gone'] }],
])('a new room is refused: %s', async (message, userId, change) => {
  expect(await callAs(userId, 'POST /live/rooms', { ...draft, ...change })).toMatchObject({ message })
})

test.each([
  'PUT /live/rooms/6003',
  'PUT /live/rooms/6003/start',
  'GET /live/rooms/6012/stream-urls',
  'GET /live/rooms/6012/stream-status',
  'PUT /live/rooms/6012/start-obs',
  'GET /live/console/6009',
  'PUT /live/rooms/6009/featured-product',
  'GET /live/rooms/6009/muted-users',
  'POST /live/rooms/6009/mute',
  `DELETE /live/rooms/6009/mute/${poetId}`,
  'PUT /live/rooms/6009/moderation-settings',
  'PUT /live/rooms/6009/mics/manage',
  'POST /live/rooms/6009/mics/invite',
])('only the host may %s', async (call) => {
  expect(await callAs(readerId, call)).toMatchObject({ code: 403 })
})

test('a room for a computer starts by no way before its encoder is there', async () => {
  expect((await asHost('PUT /live/rooms/6012/start')).code).toBe(400)
  expect((await asHost('PUT /live/rooms/6012/start-obs')).message).toBe('尚未检测到 OBS 推流')
})

test('minutes are used on air; a room that runs out goes on in basic quality and takes none that are bought then', async () => {
  passMinutes(0)
  const { id } = (await asHost('POST /live/rooms', { ...draft, quality: 'hd' })).data
  await asHost(`PUT /live/rooms/${id}/start`)
  passMinutes(100.5)
  expect((await asHost('GET /live/quota')).data.hdMinutes).toBe(24)

  passMinutes(40)
  addCoins(practitionerId, 90)
  await asHost('POST /live/quality-packages/hd-60/purchase', { requestId: 'first-request' })
  expect((await asHost(`GET /live/console/${id}`)).data.quality).toBe('basic')
  await asHost(`PUT /live/rooms/${id}/end`)
  expect((await asHost('GET /live/quota')).data).toEqual({ hdMinutes: 60, uhdMinutes: 0 })
})

test('too few coins buy no minutes', async () => {
  const coins = getCoins(practitionerId)
  const answer = await asHost('POST /live/quality-packages/hd-1200/purchase', { requestId: 'first-request' })
  expect(answer.code).toBe(302001)
  expect([getCoins(practitionerId), (await asHost('GET /live/quota')).data.hdMinutes]).toEqual([coins, 125])
})
