import { readerId } from '@server/base/accounts'
import { hasRight } from '@server/base/rights'
import { courses } from '@server/courses/catalogue/courses'
import { orders } from '@server/orders/orders'
import { channelPayments, charge, miniProgram } from '@server/payments/payments'
import { payWhatWaits } from '@server/testing/payWhatWaits'
import { screen } from '@testing-library/dom'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { clearSession } from '@/core/session/session'
import { setPlatform } from '@/platform/system'
import { cutRoad } from '@/testing/cutRoad'
import { answer, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

vi.mock('@/platform/openUrl')

beforeEach(() => {
  orders.records = []
  clearSession()
  signIn()
})
afterEach(() => setPlatform('android'))

async function open(name: RegExp) {
  await visit('/purchases')
  await press(name)
  await screen.findByRole('dialog', { name: '确认购买' })
}

test('a course is ordered once although the first answer is lost, paid, and opened', async () => {
  await open(/子平入门/)
  cutRoad('POST /courses/1001/purchase', 'back')
  await press('微信支付', 'radio')
  await press('立即支付 ¥199')
  await screen.findByText(/网络连接失败/)
  await press('立即支付 ¥199')
  await expect.poll(currentPagePath).toMatch(/paying\/index\?orderId=[\w-]+&method=wechat&amount=199$/)
  expect(orders.records).toHaveLength(1)

  await expect.poll(() => channelPayments.records.length).toBe(1)
  charge(channelPayments.records[0])
  await expect.poll(currentPagePath).toBe('/pkg-course/detail/index?id=1001&paymentSuccess=1')
  expect(hasRight(readerId, 'COURSE', '1001')).toBe(true)
})

test('goods wait for a choice, and cost as many times as there are', async () => {
  await open(/紫毫/)
  expect(screen.getByRole('button', { name: '请选择规格' }).matches(':disabled')).toBe(true)
  await press('二寸 · 抄经', 'radio')
  await press('增加购买数量')
  await press('立即支付 ¥172')
  await expect.poll(() => orders.records[0]).toMatchObject({ skuId: '5002-1', quantity: 2, amount: 172 })
})

test.each([
  ['android', /紫毫/, false, '支付宝支付'],
  ['ios', /紫毫/, true, '微信支付'],
  ['ios', /紫毫/, false, '当前暂没有可用的付款方式，请稍后再试'],
  ['ios', /年卡/, true, '暂未开放购买'],
] as const)('on %s %s offers, while WeChat is open (%s): %s', async (platform, offer, isOpen, text) => {
  setPlatform(platform)
  miniProgram.records.enabled = isOpen
  await open(offer)
  await screen.findByText(text)
  expect(screen.queryAllByRole('radio', { name: (name) => name !== '二寸 · 抄经' }).length).toBeLessThan(2)
})

const atAlipay = () => screen.findByRole('button', { name: '重新打开支付宝' })

test('a price that has risen since the sheet was drawn is shown, and paid only by who agrees', async () => {
  await open(/子平入门/)
  courses.records.find(({ id }) => id === '1001')!.price = 399
  await press('立即支付 ¥199')
  await screen.findByText(/¥399\.00.*¥199\.00/)
  await answer('暂不购买')
  await expect.poll(() => orders.records.map(({ status }) => status)).toEqual(['CANCELLED'])
  expect(payWhatWaits()).toEqual([])

  await press('立即支付 ¥199')
  await press('支付 ¥399.00')
  await atAlipay()
  expect(payWhatWaits()).toEqual([-399])
})

test('the same thing bought again from the same sheet is another order', async () => {
  const stack = await visit('/purchases')
  for (const charges of [[-99], [-99, -99]]) {
    await press(/滴天髓/)
    await press('立即支付 ¥99')
    await atAlipay()
    expect(payWhatWaits()).toEqual(charges)
    await stack.back()
  }
})
