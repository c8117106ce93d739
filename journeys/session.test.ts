import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { payAtCashier } from './cashier'
import { appAddress, newPhone, openApp, openPage, signIn } from './openApp'
import { button } from './steps'

const reader = '13800000001'
const practitioner = '13800000002'

const readStored = (page: Page, key: string) => page.evaluate((key) => localStorage.getItem(key), key)

/** From now on the server knows these tokens no more. */
const expire = (page: Page, ...keys: string[]) =>
  page.evaluate((keys) => {
    for (const key of keys) localStorage.setItem(key, '"expired"')
  }, keys)

async function openTab(page: Page, address: string): Promise<Page> {
  const tab = await page.context().newPage()
  await tab.goto(appAddress + address)
  return tab
}

async function openNote(page: Page) {
  await button(page, '断事笔记').click()
  const note = page.getByRole('textbox', { name: '职业' })
  await button(page, '保存').last().waitFor()
  if (!(await note.isVisible())) await page.getByRole('button', { name: /^职业/ }).click()
  return note
}

test("a visitor's chart, note and order outlast signing in, a bad connection and the end of the session", async () => {
  let page = await openApp('pkg-paipan/bazi/index?name=林清和')
  await button(page, '开始排盘').click()
  await (await openNote(page)).fill('乙未年回乡任教')
  await button(page, '保存').last().click()
  await page.getByText('已保存', { exact: true }).last().waitFor()

  await page.route('**/config/client', (route) => setTimeout(() => route.continue().catch(() => {}), 400))
  await page.goto(`${appAddress}pkg-mall/product/detail?id=5001`)
  await button(page, '立即购买').click()
  await page.getByRole('radio', { name: /一两/ }).click()
  await page.getByRole('dialog').getByRole('button', { name: '立即购买' }).click()
  await button(page, '去登录').click()
  await signIn(page, reader)
  await button(page, '提交订单').click()
  await button(page, '重新打开支付宝').waitFor()
  await payAtCashier(page, '付款')
  await page.waitForURL(/pay-success|pkg-order\/detail/)
  const { searchParams } = new URL(page.url())
  const order = `/pkg-order/detail/index?id=${searchParams.get('orderId') ?? searchParams.get('id')}`

  // The browser's own question whether to open Alipay takes every tap in that tab.
  const paidIn = page
  page = await openTab(paidIn, 'pkg-help/index/index')
  await paidIn.close()
  await page.waitForLoadState('networkidle')

  await expire(page, 'auth_token')
  await page.route(/\/api\/v1\/shop\/orders\/my/, (route) => route.abort(), { times: 1 })
  await page.route('**/auth/refresh', (route) => route.fetch().then(() => route.abort()), { times: 1 })
  await openPage(page, '/pkg-order/list/index')
  await page.getByText(/一两/).last().waitFor()
  await expect.poll(() => readStored(page, 'auth_token')).toMatch(/^"[\da-f-]{36}"$/)

  await expire(page, 'auth_token', 'auth_refresh_token')
  await openPage(page, order)
  await page.getByRole('tab', { name: '密码登录' }).waitFor()
  expect(await readStored(page, 'vexo:bazi-history')).toBeNull()
  await signIn(page, reader)
  await page.getByText('待发货').first().waitFor()
  expect(page.url()).toContain(order)

  await openPage(page, '/pkg-paipan/bazi/history/index')
  await page.getByText('林清和').click()
  expect(await (await openNote(page)).inputValue()).toBe('乙未年回乡任教')
}, 120_000)

test('two tabs whose token has expired never renew it at the same time, and both stay signed in', async () => {
  const page = await openApp('pkg-help/index/index', { visitor: reader })
  const tabs = [page, await openTab(page, 'pkg-help/index/index')]
  await Promise.all(tabs.map((tab) => tab.waitForLoadState('networkidle')))
  let underWay = 0
  let mostAtOnce = 0
  await page.context().route('**/auth/refresh', (route) => {
    mostAtOnce = Math.max(mostAtOnce, ++underWay)
    setTimeout(() => {
      underWay--
      void route.continue()
    }, 1000)
  })

  await expire(page, 'auth_token')
  await Promise.all(tabs.map((tab) => openPage(tab, '/pkg-account/addresses/index')))
  for (const tab of tabs) await tab.getByText('林砚').first().waitFor()
  expect(mostAtOnce).toBe(1)
})

test('an address typed for one account is not saved to the one that another tab signs in', async () => {
  const page = await openApp('pkg-account/address-edit/index', { visitor: reader })
  const name = page.getByRole('textbox', { name: '收货人' })
  await name.fill('林清和')

  const other = await openTab(page, 'pkg-auth/login/index')
  await signIn(other, practitioner)

  await page.getByText('登录账号已变更，请重新操作').waitFor()
  await button(page, '我知道了').click()
  await expect.poll(() => name.inputValue()).toBe('')
})

test('whoever comes by a sign-in link can buy, also when the server is slow and fails once', async () => {
  const page = await newPhone({})
  onTestFinished(() => page.context().close())
  await page.route('**/config/client', (route) => route.fulfill({ status: 503 }), { times: 1 })
  await page.route('**/handoff/exchange', (route) => setTimeout(() => route.continue(), 1500))
  await page.goto(
    `${appAddress}pkg-shop/checkout/index?productId=5001&quantity=1&skuId=5001-2&handoff=try-me-once`,
  )
  await button(page, '登录这个账号').waitFor()
  await Promise.all([page.waitForResponse('**/auth/me'), button(page, '登录这个账号').click()])
  await button(page, '提交订单').click()
  await button(page, '重新打开支付宝').waitFor()
})
