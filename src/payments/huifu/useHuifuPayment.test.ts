import { app, refuseNext } from '@server/app' // loaded before the clock stands still
import { practitionerId, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { ledger } from '@server/base/ledger'
import type { Order } from '@server/orders/order'
import { orders } from '@server/orders/orders'
import { type ChannelPayment, channelPayments, charge } from '@server/payments/payments'
import { payWhatWaits } from '@server/testing/payWhatWaits'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { clearSession } from '@/core/session/session'
import { listAppActivities } from '@/core/shell/appActivity'
import { openUrl } from '@/platform/openUrl'
import { setPlatform } from '@/platform/system'
import { cutRoad, holdRoad } from '@/testing/cutRoad'
import { signIn } from '@/testing/signIn'
import { createReadLimit, isCodeUsable, toAlipayLaunchUrl } from './huifuRules'
import { useHuifuPayment } from './useHuifuPayment'

vi.mock('@/platform/openUrl')

const orderId = 'order-0001'
const onPaid = vi.fn()
let scope = effectScope()

beforeAll(async () => void (await fetch('/'))) // loads the server before the clock stops

beforeEach(() => {
  vi.clearAllMocks()
  vi.useFakeTimers()
  setPlatform('android')
  clearSession()
  signIn()
  orders.records = [
    { id: orderId, userId: readerId, type: 'PRODUCT', amount: 98, payAmount: 98, status: 'PENDING' } as Order,
  ]
  scope = effectScope()
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

async function open() {
  const payment = scope.run(() => useHuifuPayment(orderId, onPaid))!
  await pass(0.5)
  return payment
}
/** As the app does when it is closed and opened again. */
async function reopen() {
  scope.stop()
  scope = effectScope()
  return open()
}
const codes = () => channelPayments.records.map(({ channel }) => channel)
const pay = () => charge(channelPayments.records.at(-1) as ChannelPayment)

test('an order is paid by one code, however often the page is opened', async () => {
  const { phase, canOpen } = await open()
  expect([phase.value, canOpen.value, listAppActivities()]).toEqual(['pending', true, ['payment']])
  await reopen()
  expect([codes(), vi.mocked(openUrl).mock.calls.length]).toEqual([['HUIFU'], 2])

  pay()
  await pass(4)
  expect(onPaid).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ id: orderId, status: 'PAID' }))
  expect([ledger.records.length, listAppActivities()]).toEqual([1, []])
})

test.each(['there', 'back'] as const)(
  'cut on the way %s to the code, it is still paid, by one payment',
  async (where) => {
    cutRoad('POST /huifu/pay', where)
    expect((await open()).phase.value).toBe('unknown')
    expect(openUrl).not.toHaveBeenCalled()
    await pass(5)
    expect(openUrl).toHaveBeenCalledOnce()
    expect((await reopen()).phase.value).toBe('pending')
    expect([codes(), payWhatWaits()]).toEqual([['HUIFU'], [-98]])
  },
)

test.each(['a lost line', 'another app'])(
  '%s in the first second keeps nobody from paying',
  async (cause) => {
    if (cause === 'a lost line')
      for (const _try of [1, 2]) cutRoad(`GET /shop/orders/${orderId}/current`, 'there')
    const payment = scope.run(() => useHuifuPayment(orderId, onPaid))!
    if (cause === 'another app') payment.pause()
    await pass(2)
    expect(openUrl).not.toHaveBeenCalled()
    if (cause === 'another app') void payment.resume()
    await pass(5)
    expect([payment.phase.value, vi.mocked(openUrl).mock.calls.length]).toEqual(['pending', 1])
  },
)

test('refused once at the cashier, and opened again hours later, it is the same payment', async () => {
  await open()
  const { ticket } = channelPayments.records[0]
  await app.request(`/api/v1/dev/cashier/${ticket}`, {
    method: 'POST',
    body: new URLSearchParams({ answer: 'refuse' }),
  })
  scope.stop()
  vi.setSystemTime(Date.now() + 3 * 3_600_000)
  signIn()
  await reopen()
  const [first, second] = vi.mocked(openUrl).mock.calls.map(([link]) => link)
  expect(second).toBe(first)
  expect([codes(), payWhatWaits()]).toEqual([['HUIFU'], [-98]])
})

test('an answer that names another payment than the order has is never opened', async () => {
  Object.assign(orders.records[0], { payTransactionId: 'x', payMethod: 'HUIFU' })
  for (const visit of [open, reopen]) {
    const { phase, message, canOpen } = await visit()
    await pass(10)
    expect([phase.value, canOpen.value]).toEqual(['unknown', false])
    expect(message.value).toContain('支付凭据暂不可用')
  }
  expect([vi.mocked(openUrl).mock.calls, ledger.records]).toEqual([[], []])
})

test.each([
  [{ status: 'PAID' }, 'success', '支付结果已由服务端确认'],
  [{ status: 'CANCELLED' }, 'closed', '订单当前不可支付'],
  [{ payTransactionId: 'x', payMethod: 'WECHAT' }, 'closed', '订单已使用其他支付方式'],
])('%j is not paid here: %s', async (state, next, text) => {
  Object.assign(orders.records[0], state)
  const { phase, message } = await open()
  expect(phase.value).toBe(next)
  expect(message.value).toContain(text)
  expect(codes()).toEqual([])
})

test('what the server refuses to have paid says why', async () => {
  refuseNext('POST /huifu/pay', new Refusal('请取消此订单后重新下单'))
  const { phase, message } = await open()
  expect([phase.value, message.value]).toEqual(['closed', '请取消此订单后重新下单'])
})

test('its own looks at the order disturb nobody, and a tap meanwhile counts', async () => {
  const { isBusy, message, reopen } = await open()
  const shown = message.value
  const held = holdRoad(`GET /shop/orders/${orderId}`)
  await pass(3)
  const goOn = await held
  expect([isBusy.value, message.value]).toEqual([false, shown])
  void reopen()
  goOn()
  await pass(1)
  expect(openUrl).toHaveBeenCalledTimes(2)
})

test('other phones are told so, and whoever signs in meanwhile is sent back', async () => {
  setPlatform('ios')
  expect((await open()).phase.value).toBe('unsupported')

  setPlatform('android')
  const { phase, message, pause, resume } = await reopen()
  pause()
  clearSession()
  signIn(practitionerId)
  await resume()
  expect([phase.value, message.value]).toEqual(['closed', '登录状态已变化，请返回订单重新进入'])
})

test('it stops asking after a while, and goes on when the person asks', async () => {
  const { check, phase } = await open()
  await pass(300)
  pay()
  await pass(30)
  expect(phase.value).toBe('pending')
  await check()
  expect(phase.value).toBe('success')
})

const code = 'https://qr.alipay.com/bax0123'
test.each([
  'https://qr.alipay.com.evil.cn/bax',
  'https://qr.alipay.com/bax 1',
  'https://qr.alipay.com/../x',
  `${code}${'0'.repeat(1000)}`,
  'alipays://platformapi/startapp',
  undefined,
])('%s is no payment code', (link) => {
  expect(() => toAlipayLaunchUrl(link)).toThrow('支付宝支付链接无效')
})

test('a code lives for two hours', () => {
  const record = { orderId, requestedAt: 0, outTradeNo: '1', qrCode: code }
  const hours = (count: number) => count * 3_600_000
  expect([-1, 0, 1.9, 2].map((age) => isCodeUsable(record, hours(age)))).toEqual([false, true, true, false])
  expect(isCodeUsable({ orderId, requestedAt: 0 }, 0)).toBe(false)
})

test('the channel is asked 8 times a minute at most, and 10 seconds apart unless it matters', () => {
  const mayAsk = createReadLimit()
  expect([0, 5, 10].map((second) => mayAsk(false, second * 1000))).toEqual([true, false, true])
  expect(Array.from({ length: 7 }, () => mayAsk(true, 20_000)).filter(Boolean)).toHaveLength(6)
  expect([mayAsk(true, 59_000), mayAsk(true, 60_000)]).toEqual([false, true])
})
