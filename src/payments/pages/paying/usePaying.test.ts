import { afterEach, beforeAll, beforeEach, expect, type MockInstance, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { currentPagePath, redirectPage, relaunchPage } from '@/core/navigation/navigation'
import { orderApi } from '@/orders/orderApi'
import { toOrderPayState } from '@/orders/serverOrder'
import { wechatPayApi } from '@/payments/payingApi'
import { isMiniProgramPayAvailable } from '@/payments/payMethods'
import { openUrl } from '@/platform/openUrl'
import { setPlatform } from '@/platform/system'
import { usePaying } from './usePaying'

vi.mock('@/core/navigation/navigation')
vi.mock('@/platform/openUrl')
vi.mock('@/payments/payMethods', { spy: true })

const orderId = 'order-0001'
const order = { status: 'PENDING', type: 'PRODUCT', shippingInfo: {} }
let read: MockInstance<typeof orderApi.getOrderPayState>
let link: MockInstance<typeof wechatPayApi.getWechatMiniPaymentLink>
let scope = effectScope()

beforeAll(async () => void (await fetch('/'))) // loads the server before the clock stops

beforeEach(() => {
  vi.clearAllMocks()
  vi.useFakeTimers()
  setPlatform('android')
  vi.mocked(currentPagePath).mockReturnValue('/pkg-shop/paying/index')
  vi.mocked(relaunchPage).mockResolvedValue()
  vi.mocked(currentPagePath).mockReturnValue('')
  vi.mocked(isMiniProgramPayAvailable).mockResolvedValue(true)
  read = vi.spyOn(orderApi, 'getOrderPayState').mockResolvedValue(toOrderPayState(order))
  link = vi
    .spyOn(wechatPayApi, 'getWechatMiniPaymentLink')
    .mockResolvedValue({ scheme: 'weixin://dl/business/?t=abcd' })
  scope = effectScope()
})
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

const pay = (query: Record<string, string> = {}) =>
  scope.run(() => usePaying({ orderId, method: 'wechat', amount: '98', ...query }))!
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
const becomes = (status: string, type = 'PRODUCT') =>
  read.mockResolvedValue(toOrderPayState({ ...order, status, type, targetId: '7' }))

test('WeChat opens once, and the server is asked ever more slowly until it gives up', async () => {
  const paying = pay()
  await pass(0.4)
  expect([paying.state, read.mock.calls.length]).toEqual(['confirming', 1])
  expect(openUrl).toHaveBeenCalledExactlyOnceWith('weixin://dl/business/?t=abcd', expect.anything())
  await pass(0.65)
  expect(read).toHaveBeenCalledTimes(2)
  await pass(5)
  expect(read).toHaveBeenCalledTimes(7)
  await pass(3)
  expect(read).toHaveBeenCalledTimes(8)
  await pass(180)
  expect([paying.state, paying.secondsLeft]).toEqual(['confirming', 0])
  await pass(10)
  expect([paying.state, read.mock.calls.length]).toEqual(['timeout', 71])
  await pass(60)
  expect(read).toHaveBeenCalledTimes(71)
})

test.each([
  ['PRODUCT', '/shop/pay-success?orderId=order-0001', redirectPage],
  ['COURSE', '/courses/7?paymentSuccess=1', relaunchPage],
])('a paid %s leads on to %s', async (type, address, go) => {
  const paying = pay()
  await pass(0.5)
  read.mockRejectedValueOnce(new Error('网络连接失败'))
  await pass(1)
  becomes('PAID', type)
  await pass(1)
  expect(paying.state).toBe('success')
  await pass(1)
  expect(go).toHaveBeenCalledExactlyOnceWith(address)
})

test.each([
  ['PAID', {}, 'success', ''],
  ['PENDING', { paymentReturn: '1' }, 'confirming', ''],
  ['SOMETHING', {}, 'confirming', ''],
  ['CANCELLED', {}, 'failed', '该订单已取消，请重新下单'],
  ['REFUNDED', { paymentReturn: '1' }, 'failed', '该订单已退款，请查看订单详情'],
  ['PENDING', { orderId: '' }, 'failed', '缺少订单信息'],
  ['PENDING', { scene: 'recharge', amountCoin: '1.5' }, 'failed', '缺少有效充值金额'],
  ['PENDING', { scene: 'recharge', amountCoin: '60' }, 'failed', '请返回钱包选择已开通的充值方式'],
])('an order that is %s, opened with %o, is not paid again: %s', async (status, query, next, text) => {
  becomes(status)
  const paying = pay(query)
  await pass(0.1)
  expect([paying.state, paying.message.startsWith(text)]).toEqual([next, true])
  expect(link).not.toHaveBeenCalled()
})

test.each([
  ['只能查看自己的订单', {}, '此订单属于另一个账号', true],
  ['只能查看自己的订单', { paymentReturn: '1' }, '此订单属于另一个账号', true],
  ['订单不存在', { paymentReturn: '1' }, '订单不存在或链接已失效', false],
  ['服务器出错了', {}, '暂时无法核实订单状态，请重试；不会重复扣款', false],
])('%s: opened with %o, it says so, and pays nothing', async (failure, query, text, isOthers) => {
  read.mockRejectedValue(new Error(failure))
  const paying = pay(query)
  await pass(0.1)
  expect(paying.state).toBe('failed')
  expect(paying.message).toContain(text)
  expect([paying.isOthersOrder, link.mock.calls.length]).toEqual([isOthers, 0])
})

test('WeChat that does not open can be tried again, after a look at the order', async () => {
  vi.mocked(openUrl).mockImplementationOnce((_, onFailure) => onFailure?.(new Error()))
  const paying = pay()
  await pass(0.1)
  expect([paying.state, paying.message]).toEqual(['failed', '未能打开微信，请确认已安装或更新微信'])
  paying.retry()
  paying.retry()
  await pass(0.5)
  expect([paying.state, read.mock.calls.length, link.mock.calls.length]).toEqual(['confirming', 2, 2])
})

test.each([
  ['PENDING', 'wechat', 'iOS 数字权益暂未开放购买'],
  ['SOMETHING', 'alipay', '订单当前状态不可支付'],
])('an iPhone pays no digital things here: %s, %s', async (status, method, text) => {
  setPlatform('ios')
  becomes(status, 'COURSE')
  const paying = pay({ method })
  await pass(0.1)
  expect(paying.message).toBe(text)
})

test('whoever leaves is not called back', async () => {
  const paying = pay()
  await pass(0.5)
  paying.leave()
  paying.leave()
  becomes('PAID')
  await pass(9)
  expect(relaunchPage).toHaveBeenCalledExactlyOnceWith('/orders/order-0001')
  expect(redirectPage).not.toHaveBeenCalled()
})
