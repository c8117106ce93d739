import { refuseNext } from '@server/app'
import { readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { orders } from '@server/orders/orders'
import { screen, within } from '@testing-library/dom'
import { beforeEach, expect, test, vi } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { cutRoad } from '@/testing/cutRoad'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { amountLabel, describeOrderState, normalizeOrder, normalizeOrderDetail } from './order'
import { listCardActions, listDetailActions, listGoodsActions } from './orderActions'

vi.mock('@/platform/dialogs', async (load) => ({ ...(await load<object>()), confirm: async () => true }))

beforeEach(() => {
  signIn()
  orders.records = orders.records.filter(({ userId }) => userId === readerId)
})

const joined = { type: 'CIRCLE_JOIN', status: 'REFUNDED', payAmount: 100 }

const refund = { status: 'REFUNDED', refundedAt: '2026-12-01T08:00:00Z' }

test.each([
  [{ status: 'PAID' }, '待发货', '实付金额'],
  [refund, '已退款', '实付金额'],
  [{ status: 'REFUNDED' }, '售后中', '实付金额'],
  [{ status: 'PAID', orderType: 'COURSE' }, '已开通', '实付金额'],
  [{ ...joined, circleRefundAmount: 30 }, '已部分退款', '实付金额'],
  [{ ...joined, circleRefundAmount: 100 }, '售后中', '实付金额'],
  [{ ...joined, type: 'CIRCLE_RENEW', circleRefundAmount: 30 }, '售后中', '实付金额'],
  [{ status: 'FROZEN' }, '处理中', '订单金额'],
  [{ status: 'PENDING' }, '待付款', '待付金额'],
])('an order says how it stands: %o', (raw, state, label) => {
  const order = normalizeOrder(raw)
  expect([describeOrderState(order).label, amountLabel(order)]).toEqual([state, label])
})

test.each([
  [refund, 2],
  [{ ...refund, shippedAt: '2026-11-28T08:00:00Z' }, 3],
  [{ ...refund, type: 'COURSE' }, 3],
])('a refund ticks only the steps that were taken: %o', (raw, steps) => {
  expect(describeOrderState(normalizeOrder(raw)).step).toBe(steps)
})

test.each([
  [{ title: '节气课', type: 'COURSE' }, '课程订单'],
  [{ type: 'MEMBER', memberType: '年卡' }, '会员 · 年卡'],
  [{}, '商品（名称暂缺）'],
  [{ type: 'BUNDLE' }, '权益包（名称暂缺）'],
  [{ type: 'CIRCLE_JOIN' }, '订单内容（名称暂缺）'],
])('an order names what was bought: %o', (raw, name) => {
  expect(normalizeOrder(raw).products[0].name).toBe(name)
})

const twoInks = { payAmount: 460, goodsAmount: 472, quantity: 2, merchant: { shopName: '松烟阁' } }

test.each([
  [twoInks, '松烟阁', 236, 2],
  [{ payAmount: 44, goodsAmount: 36 }, '墨灯商城', 36, 1],
  [{ payAmount: 199, type: 'COURSE' }, '课程订单', 199, 1],
])('an order tells who sells, at what price, and how many: %o', (raw, seller, price, quantity) => {
  expect(normalizeOrder(raw)).toMatchObject({ seller, products: [{ price, quantity }] })
})

test.each([
  ['ALIPAY', '支付宝', 'alipay'],
  ['HUIFU', '汇付支付', undefined],
  ['APPLE', 'Apple 支付', undefined],
  ['SOME_CODE', '在线支付', undefined],
])('%s is told as %s', (payMethod, label, id) => {
  const order = normalizeOrderDetail({ payMethod })
  expect([order.payMethod, order.payMethodId]).toEqual([label, id])
})

test.each([
  [{ status: 'PENDING' }, '取消订单 去支付', '', '取消订单 去支付'],
  [{ status: 'PAID' }, '申请退款 查看详情', '申请退款', '申请退款'],
  [{ status: 'SHIPPED' }, '查看物流 确认收货', '申请售后 申请换货', '查看物流 确认收货'],
  [
    { status: 'COMPLETED' },
    '申请售后 去评价 再次购买',
    '评价晒单 申请售后 申请换货',
    '去评价 申请售后 再次购买',
  ],
  [{ status: 'PAID', type: 'COURSE', targetId: '3001' }, '立即学习', '', '立即学习'],
  [{ status: 'COMPLETED', type: 'MEMBER' }, '去评价 查看详情', '评价晒单', '去评价'],
  [{ status: 'CANCELLED' }, '查看详情', '', '重新下单'],
  [{ status: 'REFUNDED' }, '查看详情', '', ''],
  [{ ...joined, circleRefundAmount: 30 }, '查看详情', '', '查看退款'],
])('an order offers what can be done with it: %o', (raw, onCard, underGoods, atFoot) => {
  const order = normalizeOrder({ id: '1', ...raw })
  const lists = [listCardActions(order), listGoodsActions(order), listDetailActions(order, 'android')]
  expect(lists.map((list) => list.map(({ label }) => label).join(' '))).toEqual([onCard, underGoods, atFoot])
})

async function cardOf(state: string) {
  const head = await screen.findByRole('link', { name: new RegExp(`^查看订单：.*，${state}$`) })
  return within(head.closest('article')!)
}

test('orders are cancelled for a reason, and received, in the list', async () => {
  await visit('/pkg-order/list/index')
  ;(await cardOf('待付款')).getByRole('button', { name: '取消订单' }).click()
  const question = within(await screen.findByRole('dialog'))
  expect(question.getByRole('button', { name: '确认取消' })).toHaveProperty('disabled', true)
  question.getByRole('radio', { name: '重复下单' }).click()
  const id = orders.records.find(({ status }) => status === 'PENDING')!.id
  refuseNext(`PUT /shop/orders/${id}/cancel`, new Refusal('服务繁忙'))
  await press('确认取消')
  await screen.findByText('服务繁忙')
  await press('确认取消')
  await expect.poll(() => screen.queryByRole('dialog')).toBeNull()
  expect(orders.records.find((order) => order.id === id)!.status).toBe('CANCELLED')

  ;(await cardOf('待收货')).getByRole('button', { name: '确认收货' }).click()
  await screen.findByText('确认收货成功')
  expect(orders.records.map(({ status }) => status)).not.toContain('SHIPPED')
})

test.each([
  ['PENDING', '取消订单', 'PUT', 'cancel', '订单已取消'],
  ['SHIPPED', '确认收货', 'POST', 'confirm', '确认收货成功'],
])(
  'an order that is %s changes also when the answer to %s is lost',
  async (state, name, method, verb, done) => {
    const { id } = orders.records.find(({ status }) => status === state)!
    await visit(`/pkg-order/detail/index?id=${id}`)
    cutRoad(`${method} /shop/orders/${id}/${verb}`, 'back')
    await press(name)
    const question = screen.queryByRole('dialog')
    if (question) within(question).getByRole('button', { name }).click()
    await screen.findByText(done)
  },
)

test('a tab holds only what is sent, and after-sales have a list of their own', async () => {
  orders.records = orders.records.map((order) => ({
    ...order,
    userId: readerId,
    status: 'PAID',
    paidAt: undefined,
  }))
  await visit('/pkg-order/list/index?tab=pending_ship')
  await screen.findAllByRole('button', { name: '申请退款' })
  expect(screen.queryByText('已开通')).toBeNull()
  await press(/^全部/, 'tab')
  await screen.findAllByText('已开通')
  await press('售后', 'tab')
  await expect.poll(currentPagePath).toMatch(/my-after-sales/)
})

test('after a payment the order asks for news, and leads back to the list and the mall', async () => {
  const { id } = orders.records.find(({ status }) => status === 'PENDING')!
  const stack = await visit(`/pkg-order/detail/index?id=${id}&paymentReturn=1`)
  await screen.findByText('订单待付款，请核对订单信息')
  expect(screen.getByText('付款成功').getAttribute('aria-current')).toBeNull() // it has not happened yet
  refuseNext(`GET /shop/orders/${id}`, new Refusal('服务繁忙'))
  await stack.push('/pages/circles/index')
  await stack.back()
  await press('取消订单')
  await screen.findByText('订单已取消')
  await press('返回上一页')
  await expect.poll(currentPagePath).toBe('/pkg-order/list/index?paymentReturn=1')
})
