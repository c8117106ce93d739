import { setTimeout } from 'node:timers/promises'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { keepAlipayShut, payAtCashier } from './cashier'
import { appAddress, openApp, openPage, signIn } from './openApp'

/** The orders that the server holds for whoever is signed in on this page. */
async function readOrders(page: Page): Promise<{ id: string; status: string; amount: number }[]> {
  const token = await page.evaluate(() => JSON.parse(localStorage.auth_token))
  const answer = await page.request.get(new URL('/api/v1/shop/orders/my?pageSize=50', appAddress).href, {
    headers: { Authorization: `Bearer ${token}` },
  })
  return (await answer.json()).data.orders
}

test('from the cart with a coupon to a paid order, closed and opened again at the worst moment', async () => {
  const page = await openApp('pkg-auth/login/index')
  await signIn(page)
  await openPage(page, '/pkg-shop/cart/sku')
  await page.getByRole('checkbox', { name: /宣城紫毫/ }).uncheck()
  await page.getByRole('checkbox', { name: /周易本义/ }).uncheck()
  await page.getByRole('button', { name: '结算已选 1 件商品' }).click()
  await page.getByRole('button', { name: '选择优惠券' }).click()
  await page.getByRole('radio', { name: /冬至文房券/ }).click()
  await page.getByText('216.00').first().waitFor()
  await keepAlipayShut(page)
  await page.getByRole('button', { name: '提交订单' }).click()

  await page.getByRole('heading', { name: '支付宝付款' }).waitFor()
  const reopen = page.getByRole('button', { name: '重新打开支付宝' })
  await reopen.waitFor()
  const place = await reopen.boundingBox()
  await page.getByRole('button', { name: '我已完成付款，查询结果' }).click()
  await page.getByText('尚未确认付款').waitFor() // a longer sentence, which moves nothing
  expect(await reopen.boundingBox()).toEqual(place)

  await page.context().setOffline(true) // the app does not hear of the payment before it is closed
  await payAtCashier(page, '付款，永不通知')
  await page.context().setOffline(false)
  await page.reload()
  await expect.poll(() => page.url()).toContain('/pkg-order/detail/index?id=')
  await page.getByText('-¥20.00').waitFor()

  const orderId = new URL(page.url()).searchParams.get('id')
  await openPage(page, `/pkg-shop/pay-success/index?orderId=${orderId}`)
  await page.getByRole('heading', { name: '支付成功' }).waitFor()
})

test('the same cart, submitted in two tabs, is ordered and charged once, though neither sees what the other stores', async () => {
  const checkout = 'pkg-shop/checkout/index?items=902,903'
  const first = await openApp(checkout, { visitor: '13800000001' })
  const second = await first.context().newPage()
  await second.goto(appAddress + checkout)
  const tabs = [first, second]
  for (const tab of tabs) await tab.getByText('实付金额').waitFor()

  // What one tab stores may reach the other later than the lock does. Here it never arrives.
  await second.evaluate(() => {
    const { getItem, setItem, removeItem } = Storage.prototype
    const placeOf = (storage: Storage, key: string) =>
      key.startsWith('shop_checkout') ? sessionStorage : storage
    Storage.prototype.getItem = function (key) {
      return getItem.call(placeOf(this, key), key)
    }
    Storage.prototype.setItem = function (key, value) {
      setItem.call(placeOf(this, key), key, value)
    }
    Storage.prototype.removeItem = function (key) {
      removeItem.call(placeOf(this, key), key)
    }
  })
  const before = await readOrders(second)

  let ordersSent = 0
  await first.context().route('**/api/v1/**', async (route) => {
    if (route.request().url().endsWith('/shop/orders')) ordersSent++
    await setTimeout(100)
    await route.continue()
  })
  // The second tap comes when the first tab has read the cart, but has not ordered yet.
  const priced = first.waitForRequest('**/shop/orders/estimate')
  await first.getByRole('button', { name: '提交订单' }).dispatchEvent('click')
  await priced
  await second.getByRole('button', { name: '提交订单' }).dispatchEvent('click')

  await first.getByRole('button', { name: '重新打开支付宝' }).waitFor()
  await second.getByText('购物车商品或规格已变化，请返回重新选择').waitFor()
  expect(ordersSent).toBe(2) // one for each line

  const cashier = await first.context().newPage()
  await cashier.goto(new URL('/api/v1/dev/cashier', appAddress).href)
  expect(await cashier.locator('article b').allTextContents()).toEqual(['¥172.00'])

  await payAtCashier(first, '付款')
  const made = (await readOrders(second)).filter(({ id }) => !before.some((old) => old.id === id))
  expect(made.map(({ status }) => status).sort()).toEqual(['PAID', 'PENDING'])
  expect(made.find(({ status }) => status === 'PAID')?.amount).toBe(172)
})
