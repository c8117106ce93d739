import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { keepAlipayShut, payAtCashier } from './cashier'
import { appAddress, openApp } from './openApp'
import { button, press, see } from './steps'

const seePicture = (page: Page) =>
  page.waitForFunction(() => {
    const video = document.querySelector<HTMLVideoElement>('video[aria-label="直播画面"]')
    return video && !video.paused && video.currentTime > 0
  })

test('a visitor swipes from live to live, and a reload stays in the last one', async () => {
  const page = await openApp('live/6009')
  await seePicture(page)
  await see(page, '上下滑动，切换直播间')
  await button(page, '退出直播间').hover() // once the page takes taps
  await page.mouse.move(180, 420)
  await page.mouse.down()
  await page.mouse.move(180, 160, { steps: 4 })
  await page.mouse.up()
  await see(page, '《论语》夜读：学而第一')
  await seePicture(page)

  await page.reload()
  await see(page, '《论语》夜读：学而第一')
  await press(page, '退出直播间')
  await press(page, '退出')
  await page.waitForURL(/pkg-live\/plaza/)
})

test('the live plays on after a look at the checkout, and what is bought there counts for its host', async () => {
  const page = await openApp('live/6009', { visitor: '13800000001' })
  async function openCheckout() {
    await seePicture(page)
    await press(page, /主播正在讲解/)
    await button(page, '去购买').first().click()
    await button(page, /提交订单/).waitFor()
  }
  await openCheckout()
  await page.goBack()
  await openCheckout()
  await keepAlipayShut(page)
  await Promise.all([page.waitForResponse(/\/huifu\/pay$|\/mini-program-link$/), press(page, /提交订单/)])
  await payAtCashier(page, '付款')
  await page.waitForURL(/live\/6009|pkg-live\/watch/)
  await seePicture(page)

  const host = await openApp('', { visitor: '13800000011' })
  const desk = host.waitForResponse('**/live/console/6009')
  await host.goto(`${appAddress}pkg-live/console/index?id=6009`)
  expect((await (await desk).json()).data.stats.totalSales).toBeGreaterThan(0)
})
