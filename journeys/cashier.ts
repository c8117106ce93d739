import type { Page } from 'playwright-core'
import { appAddress } from './openApp'

/** Answers the payment that waits, as the person and Alipay do. */
export async function payAtCashier({ request }: Page, answer: string): Promise<void> {
  const cashier = new URL('/api/v1/dev/cashier', appAddress).href
  const list = await (await request.get(cashier)).text()
  const ticket = /action="cashier(\/.+?)"/.exec(list)?.[1]
  const value = new RegExp(`value="(\\w+)">${answer}<`).exec(list)?.[1]
  if (!ticket || !value) throw new Error(`Nothing waits at the cashier for "${answer}"`)
  await request.post(cashier + ticket, { form: { answer: value } })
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
