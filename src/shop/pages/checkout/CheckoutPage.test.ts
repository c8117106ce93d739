import { practitionerId } from '@server/base/accounts'
import { orders } from '@server/orders/orders'
import { cartLines } from '@server/shop/cart'
import { findProduct } from '@server/shop/products'
import { screen, within } from '@testing-library/dom'
import { beforeEach, expect, test, vi } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { clearSession } from '@/core/session/session'
import { storage } from '@/platform/storage'
import { cutRoad } from '@/testing/cutRoad'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const fromCart = '/pkg-shop/checkout/index?items=901,902'
const oneBrush = '/pkg-shop/checkout/index?productId=5002&skuId=5002-1&quantity=1'

beforeEach(() => {
  orders.records = []
  clearSession()
  signIn()
})

const keys = () => Object.keys(localStorage).filter((key) => key.startsWith('shop_checkout_request_keys'))
const ordered = () => orders.records.map(({ targetId, amount }) => [targetId, amount])

async function open(address: string, total: string) {
  const stack = await visit(address)
  await screen.findAllByText(total)
  return stack
}
const submit = () => press('提交订单')
const paying = (amount: number) =>
  expect
    .poll(currentPagePath)
    .toMatch(new RegExp(`^/pkg-shop/paying/index\\?orderId=[\\w-]+&method=alipay&amount=${amount}$`))

test('two lines with a coupon become two orders, and the first is paid', async () => {
  await open(fromCart, '408.00')
  await press('选择优惠券')
  await press('使用优惠券：冬至文房券', 'radio')
  await screen.findAllByText('388.00')
  await submit()
  await paying(216)
  expect(ordered()).toEqual([
    ['5001', 216],
    ['5002', 172],
  ])
  expect(new Set(orders.records.map(({ clientRequestId }) => clientRequestId)).size).toBe(2)
  expect([keys(), cartLines.records.map(({ id }) => id)]).toEqual([[], ['903', '904']])
})

test.each(['there', 'back'] as const)(
  'cut on the way %s, the person finds their orders and goes on',
  async (where) => {
    const stack = await open(fromCart, '408.00')
    cutRoad('POST /shop/orders', where)
    await submit()
    await screen.findByText('上次下单结果待确认，请先到订单中心核对。')
    expect(keys()).toHaveLength(1)
    await submit()
    await press('选择优惠券')
    expect(orders.records).toHaveLength(where === 'back' ? 1 : 0)

    await press('查看我的订单')
    await expect.poll(currentPagePath).toBe('/pkg-order/list/index')
    await stack.back()
    await press('继续上次下单')
    await paying(236)
    expect(ordered()).toEqual([
      ['5001', 236],
      ['5002', 172],
    ])
    expect(keys()).toEqual([])
  },
)

test('reloaded in the middle, another checkout waits until the first is let go', async () => {
  await open(oneBrush, '94.00')
  cutRoad('POST /shop/orders', 'back')
  await submit()
  await screen.findByText('上次下单结果待确认，请先到订单中心核对。')

  const stack = await open(fromCart, '408.00')
  await submit()
  expect(orders.records).toHaveLength(1)
  await press('查看我的订单')
  await stack.back()
  await press('重新结算')
  within(await screen.findByRole('dialog'))
    .getByRole('button', { name: '重新结算' })
    .click()
  await expect.poll(keys).toEqual([])
})

test('two taps order once', async () => {
  await open(oneBrush, '94.00')
  const button = await screen.findByRole('button', { name: '提交订单' })
  button.click()
  button.click()
  await paying(94)
  expect(orders.records).toHaveLength(1)
})

test('a price that has changed is shown before anything is ordered', async () => {
  await open(oneBrush, '94.00')
  findProduct('5002')!.skus[0].price = 90
  await submit()
  await screen.findByText('商品、价格或优惠已变化，请核对后再提交')
  await screen.findAllByText('98.00')
  expect([orders.records, keys()]).toEqual([[], []])
  await submit()
  await paying(98)
})

test('a full device orders nothing', async () => {
  await open(oneBrush, '94.00')
  vi.spyOn(storage, 'setVerified').mockImplementation(() => {
    throw new DOMException('QuotaExceededError')
  })
  await submit()
  await screen.findByText('下单记录保存失败，已停止提交，请先核对本地存储')
  expect(orders.records).toEqual([])
})

test('nothing is ordered for somebody who has just signed in instead', async () => {
  await open(oneBrush, '94.00')
  const button = await screen.findByRole('button', { name: '提交订单' })
  button.click()
  clearSession()
  signIn(practitionerId)
  await screen.findByText('登录状态已变化，请重新打开结算页并核对我的订单')
  expect(orders.records).toEqual([])
})
