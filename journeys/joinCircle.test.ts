import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { payAtCashier } from './cashier'
import { appAddress, openApp, signIn } from './openApp'

const newcomer = { visitor: '13800000004' }
const preview = 'pkg-circle/circles/preview?id='

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name })
const isInside = (page: Page) => page.getByRole('button', { name: '发动态', exact: true }).waitFor()

test('a visitor finds a circle on the tab, and comes in by a code that outlasts the sign-in', async () => {
  const page = await openApp('pages/circles/index')
  await page.getByRole('tab', { name: '道家' }).click()
  await button(page, /^老庄会读/).click()
  await button(page, '有邀请码？点此填写').click()
  await page.getByPlaceholder('输入好友邀请码').fill('XIAOYA')
  await button(page, '确定').click()
  await button(page, '申请加入').click()
  await signIn(page, '13800000005')

  await button(page, '申请加入').click()
  await page.getByText('邀请码无效，请核对后重试').waitFor()
  await button(page, /已填写邀请码/).click()
  await page.getByPlaceholder('输入好友邀请码').fill('XIAOYAO')
  await button(page, '确定').click()
  await page.reload()
  await button(page, '已填写邀请码 XIAOYAO').waitFor()
  await button(page, '申请加入').click()
  await isInside(page)
})

test('a request needs the rules agreed to, waits over a reload, and is approved', async () => {
  const page = await openApp(`${preview}104`, newcomer)
  await button(page, '申请加入').click()
  await page.getByRole('checkbox').check()
  await button(page, '确认并继续加入').click()
  await button(page, '查看申请进度').waitFor()
  await page.reload()
  const requests = page.waitForResponse('**/circles/my-join-requests')
  await button(page, '查看申请进度').click()
  await page.getByText('待审核', { exact: true }).waitFor()

  const [{ id }] = (await (await requests).json()).data
  await page.request.post(new URL(`/api/v1/dev/desk/${id}`, appAddress).href, { form: { answer: 'approve' } })
  await page.goBack()
  await button(page, '进入圈子').click()
  await isInside(page)
})

test('a year is paid for at the cashier, and the circle stays open after a reload', async () => {
  const page = await openApp(`${preview}101`, newcomer)
  await button(page, '加入圈子').click()
  await button(page, '立即支付 ¥99').click()
  await button(page, '重新打开支付宝').waitFor()
  await payAtCashier(page, '付款')
  await expect.poll(() => page.url(), { timeout: 20_000 }).toContain('circles/detail?id=101')
  await isInside(page)
  await page.reload()
  await isInside(page)
})

test('on an iPhone a circle is bought without an account', async () => {
  const page = await openApp('pkg-circle/circles/detail?id=102', { platform: 'ios' })
  await button(page, '¥168 加入圈子').click()
  await button(page, '通过 Apple 购买 ¥168.00').click()
  await isInside(page)
})
