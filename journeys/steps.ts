import type { Page } from 'playwright-core'

export const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })

export const press = (
  page: Page,
  name: string | RegExp,
  role: 'button' | 'tab' | 'radio' | 'link' = 'button',
) => page.getByRole(role, { name, exact: true }).last().click()

export const fill = (page: Page, name: string, text: string) => page.getByRole('textbox', { name }).fill(text)

export const see = (page: Page, text: string | RegExp) =>
  page.getByText(text).filter({ visible: true }).last().waitFor()

/** Resolves with what a chart tool has saved for its report, once the report's address is open. */
export async function askForReport(page: Page, tool: string) {
  const saving = page.waitForRequest(`**/paipan/${tool}/save`)
  await press(page, /生成云竹.书/)
  await page.waitForURL(/ai-report\?recordId=./)
  return (await saving).postDataJSON()
}
