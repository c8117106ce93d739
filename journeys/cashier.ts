import type { Page } from 'playwright-core'
import { appAddress } from './openApp'

/** Answers the payment that waits, as the person and Alipay do. */
export async function payAtCashier(page: Page, answer: string): Promise<void> {
  const cashier = await page.context().browser()!.newPage()
  await cashier.goto(new URL('/api/v1/dev/cashier', appAddress).href)
  await cashier.getByRole('button', { name: answer, exact: true }).first().click()
  await cashier.getByText('请回到墨灯国学').waitFor()
  await cashier.close()
}

/**
 * For a journey that goes on after paying. The browser asks whether it may open Alipay, in a window that no test can
 * answer, and from then on drops the page's taps and keys. So the link to the app is not followed, nor one to WeChat.
 */
export async function keepAlipayShut(page: Page): Promise<void> {
  await page.evaluate(`navigation.addEventListener('navigate', (event) => {
    if (/^(alipays|weixin):/.test(event.destination.url)) event.preventDefault()
  })`)
}
