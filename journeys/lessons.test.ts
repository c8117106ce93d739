import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { payAtCashier } from './cashier'
import { appAddress, openApp, openPage } from './openApp'
import { scan } from './scan'
import { button } from './steps'

const reader = { visitor: '13800000001' }
const patience = { timeout: 20_000 }

const readSecond = (page: Page) =>
  page.locator('video').evaluate((film: HTMLVideoElement) => film.currentTime)

/** A browser may or may not let the film start by itself. */
async function play(page: Page) {
  await page.locator('video').evaluate((film: HTMLVideoElement) => film.play())
  await button(page, '暂停').waitFor()
}

/** As with the film's own bar. */
async function watchToEnd(page: Page) {
  await play(page)
  const from = await readSecond(page)
  await expect.poll(() => readSecond(page), patience).toBeGreaterThan(from + 0.6)
  await page.locator('video').evaluate((film: HTMLVideoElement) => {
    film.currentTime = film.duration - 0.3
  })
}

test('a lesson is tried, the course bought, left in the middle, finished, and its certificate saved', async () => {
  let page = await openApp('pkg-course/player/index?id=1007', reader)
  await play(page)
  await page.getByText('试看中 · 购买解锁全部 3 讲').waitFor()
  await button(page, /炙茶、碾茶、罗茶/).click()
  await button(page, /立即支付/).click()
  await button(page, '重新打开支付宝').waitFor()
  await payAtCashier(page, '付款')
  await page.waitForURL(/pkg-course\/detail/)
  // The browser's own question, whether to open Alipay, lies over this tab and takes its taps.
  const payingTab = page
  page = await payingTab.context().newPage()
  await page.goto(payingTab.url())
  await payingTab.close()
  await button(page, /^继续学习 · /).click()
  await button(page, '本讲作业').waitFor()

  await watchToEnd(page)
  await page.getByText('第 2/3 讲').waitFor()
  await play(page)
  await button(page, '前进15秒').click()
  await page.getByText('本机跳转诊断结果').waitFor()
  expect(await page.locator('details').textContent()).toMatch(/"binding":"MATCH".*"APP_CONFIRMED"/)
  await button(page, '暂停').click()
  await button(page, '播放').waitFor()
  const stoppedAt = await readSecond(page)
  await page.reload()
  await page.getByText('第 2/3 讲').waitFor()
  // A few frames may play before the jump to the place, so the stretch that counts is the last one.
  await expect.poll(() => readSecond(page), patience).toBeGreaterThan(stoppedAt - 1)
  const resumedAt = await page.locator('video').evaluate(({ played, currentTime }: HTMLVideoElement) => {
    const last = played.length - 1
    return last >= 0 && played.end(last) > currentTime - 1 ? played.start(last) : currentTime
  })
  expect(Math.abs(resumedAt - stoppedAt)).toBeLessThan(1)

  await button(page, '本讲作业').click()
  await page
    .getByRole('textbox', { name: '我的作业答案' })
    .fill('碾茶要快，罗茶要细，茶末才浮得起来。'.repeat(6))
  await button(page, '提交作业').click()
  await page.getByText('作业已提交，请等待批改结果。').waitFor()
  await page.goBack()

  // The connection is away just when the film ends.
  await button(page, '本讲作业').waitFor()
  await page.route('**/courses/chapters/**', (route) => route.abort())
  await watchToEnd(page)
  await button(page, '播放').waitFor()
  await page.waitForEvent('requestfailed')
  await page.unrouteAll()
  await page.getByText('第 3/3 讲').waitFor()

  const finished = page.waitForResponse(
    (answer) => answer.request().postData()?.includes('"progress":100') === true,
  )
  await watchToEnd(page)
  await finished
  await page.getByText('恭喜完成全部课程').waitFor()
  await page.setViewportSize({ width: 320, height: 640 })
  await openPage(page, '/pkg-course/learn/index')
  await button(page, '查看 宋人点茶 的学习证书').click()
  const download = page.waitForEvent('download')
  await button(page, '保存证书图片').click()
  expect(await scan(page, await (await download).path())).toContain('/pkg-course/detail/index?id=1007')
}, 240_000)

test('a film that fails says so and keeps the place, which another phone takes up', async () => {
  const address = 'pkg-course/player/index?id=1003&lesson=1003-4'
  const page = await openApp(address, reader)
  await button(page, '本讲作业').waitFor()
  await play(page)
  const saved = page.waitForResponse((answer) => answer.request().postDataJSON()?.positionSeconds >= 15)
  await button(page, '前进15秒').click()
  await saved
  await page.waitForTimeout(500) // a save that is still on its way would take the place of the last one
  const savedOnLeaving = page.waitForResponse('**/chapters/1003-4/progress')
  await openPage(page, '/pkg-course/learn/index')
  expect((await savedOnLeaving).ok()).toBe(true)

  const other = await openApp('pkg-course/learn/index', reader)
  await other.route('**/lesson-media/**', (route) => route.abort())
  await other.goto(appAddress + address)
  await other.getByText('该课时视频暂不可播，请稍后再试').waitFor()
  await other.unrouteAll()
  await button(other, '播放').click()
  await expect.poll(() => readSecond(other), patience).toBeGreaterThanOrEqual(15)
  expect(await other.getByText('该课时视频暂不可播，请稍后再试').count()).toBe(0)
}, 120_000)
