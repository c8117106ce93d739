import { refuseNext } from '@server/app'
import { practitionerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { orders } from '@server/orders/orders'
import { cartLines } from '@server/shop/cart'
import { findProduct } from '@server/shop/products'
import { payWhatWaits } from '@server/testing/payWhatWaits'
import { screen, within } from '@testing-library/dom'
import { beforeEach, expect, test, vi } from 'vitest'
import { currentPagePath, navigate } from '@/core/navigation/navigation'
import { clearSession } from '@/core/session/session'
import { appHidden, appShown } from '@/platform/appVisibility'
import { confirm } from '@/platform/dialogs'
import { storage } from '@/platform/storage'
import { cutRoad, holdRoad } from '@/testing/cutRoad'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

vi.mock('@/platform/dialogs', { spy: true })
vi.mock('@/platform/openUrl')

const fromCart = '/pkg-shop/checkout/index?items=901,902'
const oneBrush = '/pkg-shop/checkout/index?productId=5002&skuId=5002-1&quantity=1'

beforeEach(() => {
  vi.mocked(confirm).mockReset()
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
    .toMatch(new RegExp(`^/pkg-shop/paying/index\\?orderId=[\\w-]+&method=alipay&amount=${amount}(&|$)`))

test('two lines with a coupon become two orders, paid one after the other', async () => {
  await open(fromCart, '408.00')
  await press('选择优惠券')
  expect(screen.getByRole('radio', { name: '使用优惠券：新人入门券' }).textContent).toContain('无门槛')
  await press('使用优惠券：冬至文房券', 'radio')
  await screen.findByText('将分 2 笔付款：¥216.00 + ¥172.00')
  await submit()
  await paying(216)
  expect(ordered()).toEqual([
    ['5001', 216],
    ['5002', 172],
  ])
  expect(new Set(orders.records.map(({ clientRequestId }) => clientRequestId)).size).toBe(2)
  expect([keys(), cartLines.records.map(({ id }) => id)]).toEqual([[], ['903', '904']])

  await screen.findByRole('button', { name: '重新打开支付宝' })
  expect(payWhatWaits()).toEqual([-216])
  await press('我已完成付款，查询结果')
  await press('支付下一笔 ¥172.00')
  await paying(172)
  await screen.findByRole('button', { name: '重新打开支付宝' })
  expect(payWhatWaits()).toEqual([-216, -172])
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
    await screen.findByText('已有订单或下单结果待确认，请先到我的订单核对。')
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

const oneInk = '/pkg-shop/checkout/index?items=901'
const ink = () => findProduct('5001')!.skus[1]

async function charged(amount: number) {
  await paying(amount)
  await screen.findByRole('button', { name: '重新打开支付宝' })
  expect(payWhatWaits()).toEqual([-amount])
}

async function resume(stack: Awaited<ReturnType<typeof visit>>) {
  await press('查看我的订单')
  await expect.poll(currentPagePath).toBe('/pkg-order/list/index')
  await stack.back()
  await press('继续上次下单')
}

async function interrupt(where: 'there' | 'back') {
  const stack = await open(oneInk, '236.00')
  cutRoad('POST /shop/orders', where)
  await submit()
  await screen.findByText('上次下单结果待确认，请先到订单中心核对。')
  return stack
}

test.each([
  ['there', 472],
  ['back', 236],
] as const)(
  'cut on the way %s while the price rises, it goes on only when asked, at %d',
  async (where, price) => {
    const stack = await interrupt(where)
    ink().price = 472
    vi.mocked(confirm).mockResolvedValueOnce(false).mockResolvedValueOnce(true)
    await resume(stack)
    await expect.poll(() => vi.mocked(confirm).mock.lastCall?.[0].message).toMatch(/¥236\.00.*¥472\.00/)
    await screen.findByRole('button', { name: '继续上次下单', busy: false })
    expect([ordered(), payWhatWaits()]).toEqual([where === 'back' ? [['5001', 236]] : [], []])

    await press('继续上次下单')
    await charged(price)
  },
)

test('a price that rises between the question and the order is not paid', async () => {
  const stack = await interrupt('there')
  const held = holdRoad('POST /shop/orders')
  await resume(stack)
  const goOn = await held
  ink().price = 472
  goOn()
  await screen.findByText('订单金额与确认报价不一致，请到我的订单核对')
  expect([currentPagePath(), payWhatWaits()]).toEqual([oneInk, []])
})

test('reloaded when the order has taken the last of the goods out of the cart, it is still paid', async () => {
  ink().stock = 1
  await interrupt('back')
  const stack = await visit(oneInk)
  await screen.findByText('已有订单或下单结果待确认，请先到我的订单核对。')
  await resume(stack)
  await charged(236)
})

test('a second tap while the lines are priced does not disturb the first', async () => {
  await open(fromCart, '408.00')
  const held = holdRoad('POST /shop/orders/estimate')
  const button = await screen.findByRole('button', { name: '提交订单' })
  button.click()
  const goOn = await held
  expect(button.getAttribute('aria-busy')).toBe('true')
  button.click()
  goOn()
  await charged(236)
  expect(orders.records).toHaveLength(2)
})

test('too little stock is told as that', async () => {
  await open(oneBrush, '94.00')
  findProduct('5002')!.skus[0].stock = 0
  await submit()
  await expect.poll(() => screen.queryAllByText('库存不足').length).toBe(2) // on the page, and as a message
  expect([orders.records, keys(), payWhatWaits()]).toEqual([[], [], []])
})

test.each([
  [new Refusal('优惠券已使用或已失效'), 0],
  [new Refusal('服务器出错了', 500, 500), 1],
  [new Refusal('操作太频繁', 429, 429), 1],
])('after %s for the first line, %d submissions stay open', async (refusal, left) => {
  await open(fromCart, '408.00')
  refuseNext('POST /shop/orders', refusal)
  await submit()
  await screen.findByText(refusal.message)
  expect([keys().length, screen.queryAllByText(/请先到订单中心核对/).length]).toEqual([left, left])
  expect([orders.records, payWhatWaits()]).toEqual([[], []])
})

test('a no to the second line keeps the submission open: the first order is there', async () => {
  await open(fromCart, '408.00')
  const held = holdRoad('POST /shop/orders')
  await submit()
  const goOn = await held
  findProduct('5002')!.skus[0].stock = 0
  goOn()
  await screen.findByText('库存不足')
  expect([ordered(), keys().length]).toEqual([[['5001', 236]], 1])
})

test('whoever has gone elsewhere meanwhile is left there, and pays on coming back', async () => {
  const stack = await open(oneInk, '236.00')
  const held = holdRoad('POST /shop/orders')
  await submit()
  const goOn = await held
  navigate('/pkg-account/address-edit/index')
  await screen.findByLabelText(/收货人/)
  goOn()
  await screen.findByText('订单已生成，可在“我的订单”中付款')
  expect([currentPagePath(), payWhatWaits()]).toEqual(['/pkg-account/address-edit/index', []])

  await stack.back()
  await press('去支付')
  await charged(236)
})

test('whoever looks into another app while it loads finds what they wanted to buy', async () => {
  const held = holdRoad('GET /shop/addresses')
  void visit(oneInk)
  const goOn = await held
  appHidden.emit()
  appShown.emit()
  goOn()
  await screen.findAllByText('236.00')
})

test('the live that led to a purchase is named also when another checkout goes on with it', async () => {
  await open(`${oneInk}&sourceContentType=LIVE&sourceContentId=1101`, '236.00')
  cutRoad('POST /shop/orders', 'there')
  await submit()
  await screen.findByText('上次下单结果待确认，请先到订单中心核对。')
  await resume(await visit(oneBrush))
  await paying(236)
  expect(orders.records).toMatchObject([{ sourceContentType: 'LIVE', sourceContentId: '1101' }])
})

test('the chosen address and coupon outlive a reload', async () => {
  const stack = await open(fromCart, '408.00')
  await press('选择优惠券')
  await press('使用优惠券：冬至文房券', 'radio')
  await press('选择或添加收货地址')
  await press(/^选择收货地址：林砚（书院）/, 'radio')
  await stack.restart()
  await screen.findByText('林砚（书院）')
  await screen.findAllByText('388.00')
})
