import { expect, test } from 'vitest'
import { keepAlipayShut, payAtCashier } from './cashier'
import { openApp } from './openApp'
import { press, see } from './steps'

const chart = 'pkg-paipan/bazi/result?name=林砚&gender=女&year=1995&month=5&day=20&hour=9&minute=30'

test('from what was paid for, back closes the sheet that lies over it, and then leads home', async () => {
  const page = await openApp(chart, { visitor: '13800000001' })
  await page.emulateMedia({ reducedMotion: 'no-preference' }) // sheets and pages slide
  await keepAlipayShut(page)
  await press(page, /云竹 AI 解读报告/)
  await press(page, /单独购买这份报告/)
  await page.getByRole('button', { name: '重新打开支付宝' }).waitFor()
  await payAtCashier(page, '付款')
  await press(page, /问云竹/)
  await page.getByRole('dialog').waitFor()

  await page.goBack()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  expect(page.url()).toContain('recordId=')
  await page.goBack()
  await page.waitForURL(/pages\/index\/index/)
  await page.goForward()
  await see(page, '辛金生于巳月')
})
