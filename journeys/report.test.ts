import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { keepAlipayShut, payAtCashier } from './cashier'
import { appAddress, openApp } from './openApp'

const chart = 'pkg-paipan/bazi/result?name=林砚&gender=女&year=1995&month=5&day=20&hour=9&minute=30'
const tap = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click()
const readTheme = (page: Page) => page.locator('.title-page h1').filter({ visible: true }).innerText()

test('a person casts a chart, pays for its report, asks about a chapter and finds both again the next day', async () => {
  const page = await openApp(chart, { visitor: '13800000001' })
  await keepAlipayShut(page)
  await tap(page, /云竹 AI 解读报告/)
  await tap(page, /单独购买这份报告/)
  await page.getByRole('button', { name: '重新打开支付宝' }).waitFor()
  await payAtCashier(page, '付款')
  const theme = await readTheme(page)
  expect(theme).toContain('辛金生于巳月')

  await tap(page, '什么样的人和我合得来？')
  await page.getByText('正在聊：姻缘与相处').waitFor()
  await page.getByText(/夫妻宫亥坐伤官/).waitFor()

  await page.clock.setFixedTime(Date.now() + 24 * 3600_000)
  // The same birth at another place is another record, and must not take this one's line.
  await page.goto(`${appAddress}${chart}&city=西安`)
  await page.getByRole('button', { name: /云竹 AI 解读报告/ }).waitFor()
  await page.goto(`${appAddress}paipan/bazi/history`)
  await page.getByText('林砚').nth(1).click()
  await tap(page, /云竹 AI 解读报告/)
  expect(await readTheme(page)).toBe(theme)
  await tap(page, '和云竹聊这份报告')
  await page.getByText('上次聊到「姻缘与相处」').waitFor()
})

test('on an iPhone a visitor buys the report of a chart that was never saved, and only once', async () => {
  const page = await openApp(chart, { platform: 'ios' })
  await tap(page, /云竹 AI 解读报告/)
  await tap(page, '通过 Apple 购买 ¥29.00')
  const theme = await readTheme(page)
  expect(theme).toContain('辛金生于巳月')
  await page.reload()
  expect(await readTheme(page)).toBe(theme)

  await page.goto(appAddress + chart)
  await tap(page, /云竹 AI 解读报告/)
  expect(await readTheme(page)).toBe(theme)
})
