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
