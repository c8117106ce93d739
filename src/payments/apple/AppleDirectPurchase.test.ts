import { readerId } from '@server/base/accounts'
import { ledger } from '@server/base/ledger'
import { hasRight } from '@server/base/rights'
import { courses } from '@server/courses/catalogue/courses'
import { appStore } from '@server/payments/apple/appStore'
import { guests } from '@server/payments/apple/buyers'
import { screen } from '@testing-library/dom'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { createApp } from 'vue'
import { currentPagePath } from '@/core/navigation/navigation'
import { clearSession } from '@/core/session/session'
import { connectAppStore, createFakeAppleProvider } from '@/platform/native/fakeApplePurchases'
import { setPaymentProviders } from '@/platform/payments'
import { removeStorage } from '@/platform/storage'
import { setPlatform } from '@/platform/system'
import { cutRoad } from '@/testing/cutRoad'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import AppleDirectPurchase from './AppleDirectPurchase.vue'

beforeEach(() => {
  clearSession()
  setPlatform('ios')
  setPaymentProviders([createFakeAppleProvider(connectAppStore())])
})
afterEach(() => setPlatform('android'))

const charges = () => ledger.records.filter(({ scene }) => scene === 'apple_pay').length

async function open(name: RegExp) {
  await visit('/purchases')
  await press(name)
  await screen.findByRole('button', { name: /通过 Apple 购买|请先核对原交易/ })
}

test('a purchase whose answer is lost blocks the next one until it has been found again', async () => {
  signIn()
  await open(/子平入门/)
  cutRoad('POST /apple-iap/direct/verify', 'back')
  await press('通过 Apple 购买 ¥199.00')
  await screen.findByText('网络连接失败，请稍后恢复原交易')
  const buy = await screen.findByRole('button', { name: '请先核对原交易' })
  expect(buy.matches(':disabled')).toBe(true)
  await press('核对原未完成商品交易')
  await screen.findByText('对应内容权益已交付，可返回查看')
  await screen.findByText('课程已开通') // the page below has heard of it
  expect([charges(), hasRight(readerId, 'COURSE', '1001')]).toEqual([1, true])
})

test.each([
  ['a course', '/pkg-course/detail/index?id=1001', '查看 Apple 报价'],
  ['a circle', '/pkg-circle/circles/preview?id=102', '加入圈子'],
])('the page of %s leaves the word on what is still open on the screen', async (_thing, address, open) => {
  signIn()
  await visit(address)
  await press(open)
  cutRoad('POST /dev/app-store/finish', 'there')
  await press(/^通过 Apple 购买/)
  await screen.findByText('内容已交付，Apple 交易仍待收尾；请核对原交易，不要重复购买')
  await press('关闭购买面板')
  await expect.poll(() => screen.queryByRole('dialog')).toBeNull()
})

test('a price that has changed is shown, and paid only after another tap', async () => {
  signIn()
  await open(/子平入门/)
  courses.records.find(({ id }) => id === '1001')!.price = 259
  await press('通过 Apple 购买 ¥199.00')
  await screen.findByText('Apple 商品、价格或币种已变化，请重新核对后购买')
  expect(charges()).toBe(0)
  await press('通过 Apple 购买 ¥259.00')
  await screen.findByText('对应内容权益已交付，可返回查看')
})

test('a circle is bought by a visitor who has agreed to its rules', async () => {
  await open(/命理研习社/)
  const buy = screen.getByRole('button', { name: '通过 Apple 购买 ¥99.00' })
  expect(buy.matches(':disabled')).toBe(true)
  await press('我已阅读并同意上方当前圈规', 'checkbox')
  await press('通过 Apple 购买 ¥99.00')
  await screen.findByText('对应内容权益已交付，可返回查看')
  expect(hasRight(guests.records[0].contextId, 'CIRCLE', '101')).toBe(true)
})

test('a course whose buyer has lost everything but the receipt can be read', async () => {
  await open(/子平入门/)
  await press('通过 Apple 购买 ¥199.00')
  await screen.findByText('对应内容权益已交付，可返回查看')
  removeStorage('apple_iap_guest_auth_v1')

  await open(/子平入门/)
  await press('丢失游客凭据：恢复此项已购内容')
  await press(/藏干与月令/)
  await screen.findByText(/本课讲“藏干与月令”/)
  expect(currentPagePath()).toBe('/pkg-auth/apple-restored-content/index')
  expect(appStore.records.charges).toHaveLength(1)
  signIn()
  await expect.poll(() => screen.queryByText(/本课讲/)).toBeNull()
  await press('重新核对并读取')
  await screen.findByText(/未找到本次已验证的内容/)
})

test('a page that cannot show what was bought lets the person ask again', async () => {
  signIn()
  const load = vi.fn().mockRejectedValueOnce(new Error('网络连接失败')).mockResolvedValue(undefined)
  const props = { businessType: 'COURSE', targetId: '1001', onGranted: load } as const
  const app = createApp(AppleDirectPurchase, props)
  app.mount(document.body.appendChild(document.createElement('div')))
  onTestFinished(() => app.unmount())
  await press('通过 Apple 购买 ¥199.00')
  await screen.findByText('购买已成功，内容页暂未刷新，请重新读取已购权益')
  await press('重新读取已购权益')
  await expect.poll(() => screen.queryByText(/内容页暂未刷新/)).toBeNull()
  expect([load.mock.calls.length, charges()]).toEqual([2, 1])
})
