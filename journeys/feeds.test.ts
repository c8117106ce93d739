import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { appAddress, newPhone, openApp } from './openApp'

const cardsOf = (page: Page) => page.locator('.page:not([hidden]) .feed-card')
const scrollTo = (page: Page, top: number) =>
  page.locator('.page-scroller').evaluate((scroller, to) => scroller.scrollTo(0, to), top)
const focusedCard = (page: Page) => page.evaluate(() => document.activeElement?.getAttribute('data-index'))

/** How far the page has jumped under the eyes, as the browser counts it. */
const measureShift = (page: Page) =>
  page.evaluate(() => {
    const observer = new PerformanceObserver(() => {})
    observer.observe({ type: 'layout-shift', buffered: true })
    const shifts = observer.takeRecords() as unknown as { value: number }[]
    return shifts.reduce((sum, { value }) => sum + value, 0)
  })

test.each([
  ['pages/index/index', '.feed-card'],
  ['pages/discover/index', '.feed-card'],
  ['pkg-mall/home/index', '[aria-label="进入限时秒杀会场"]'],
])('%s stands still while a slow server answers, at the first visit and the next', async (address, last) => {
  const page = await newPhone({ visitor: '13800000001' })
  onTestFinished(() => page.context().close())
  let waiting = 0
  await page.route('**/api/v1/**', async (route) => {
    if (route.request().resourceType() !== 'image') {
      waiting++
      await new Promise((resolve) => setTimeout(resolve, 1200))
      waiting--
    }
    await route.continue().catch(() => {}) // the page has been left
  })
  for (const visit of ['first', 'next']) {
    await page.goto(appAddress + address)
    await page.locator(last).first().waitFor()
    await expect.poll(() => waiting).toBe(0)
    await page.waitForTimeout(500) // for the last answer to be drawn
    expect(await measureShift(page), `at the ${visit} visit`).toBeLessThan(0.05)
  }
})

test('a next page that fails is asked for once, until the person asks again', async () => {
  const page = await openApp('pages/index/index')
  let calls = 0
  await page.route('**/smart-feed/feed?page=2*', (route) => {
    calls++
    return route.fulfill({ status: 400, json: { message: '服务繁忙' } })
  })
  await cardsOf(page).nth(15).waitFor()
  const retry = page.getByRole('button', { name: '加载失败 · 点击重试' })
  for (const top of [99_999, 0, 99_999, 99_999]) {
    await scrollTo(page, top)
    await page.waitForTimeout(300)
  }
  await retry.waitFor()
  expect(calls).toBe(1)

  await page.unrouteAll()
  await retry.click()
  await cardsOf(page).nth(25).waitFor()
})

test('a feed of which little is shown loads on until the screen is full', async () => {
  const page = await newPhone({})
  onTestFinished(async () => {
    await page.unrouteAll({ behavior: 'ignoreErrors' }) // the feed may still be loading on
    await page.context().close()
  })
  await page.route('**/smart-feed/feed?*', async (route) => {
    const json = await (await route.fetch()).json()
    json.data.items = json.data.items.map((item: object, index: number) =>
      index ? { ...item, type: 'post' } : item,
    )
    await route.fulfill({ json }).catch(() => {})
  })
  await page.goto(`${appAddress}pages/index/index`)
  await cardsOf(page).nth(2).waitFor()
})

test('another channel begins at the top, and the tabs stay where they are', async () => {
  const page = await openApp('pages/index/index')
  await cardsOf(page).nth(15).waitFor()
  // The chosen one is drawn larger, without taking more room.
  const places = () =>
    page
      .getByRole('tab')
      .evaluateAll((tabs) =>
        (tabs as HTMLElement[]).map((tab) => tab.offsetLeft - tab.parentElement!.scrollLeft),
      )
  const before = await places()
  await scrollTo(page, 2000)
  await page.getByRole('tab', { name: '热门' }).click()
  await cardsOf(page).nth(5).waitFor()
  expect(await page.locator('.page-scroller').evaluate(({ scrollTop }) => scrollTop)).toBe(0)
  expect(await places()).toEqual(before)
})

test('the keyboard passes the banner, takes the cards in turns and finds its card again', async () => {
  const page = await openApp('pages/index/index')
  await cardsOf(page).nth(15).waitFor()
  await page.locator('.banner .slide').first().focus()
  await page.keyboard.press('Tab')
  expect(await page.evaluate(() => document.activeElement?.ariaLabel)).toMatch(/^第 1 张/)

  await cardsOf(page).first().focus()
  for (const [key, index] of [
    ['Tab', '1'],
    ['Tab', '2'],
    ['Shift+Tab', '1'],
  ]) {
    await page.keyboard.press(key)
    expect(await focusedCard(page)).toBe(index)
  }
  await page.keyboard.press('Enter')
  await page.locator('.page[hidden]').waitFor({ state: 'attached' })
  await page.goBack()
  await expect.poll(() => focusedCard(page)).toBe('1')
})

test('pulling discover down leaves the tab bar in its place', async () => {
  const page = await openApp('pages/discover/index')
  await cardsOf(page).first().waitFor()
  const topOf = async (selector: string) => (await page.locator(selector).boundingBox())!.y
  const [bar, main] = [await topOf('.bottom-nav'), await topOf('main')]
  for (const [type, clientY] of [
    ['touchstart', 100],
    ['touchmove', 120],
    ['touchmove', 220],
  ] as const)
    await page.locator('main').dispatchEvent(type, { touches: [{ identifier: 0, clientX: 100, clientY }] })
  await expect.poll(() => topOf('main')).toBeGreaterThan(main + 40)
  expect(await topOf('.bottom-nav')).toBeCloseTo(bar, 0)
})
