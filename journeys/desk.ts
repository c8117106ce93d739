import type { Page } from 'playwright-core'
import { appAddress } from './openApp'

/** Does now what the desk has under this title, unless its minute has passed meanwhile. */
export async function approveAtDesk(page: Page, title: string): Promise<void> {
  const desk = await page.context().newPage()
  await desk.goto(new URL('/api/v1/dev/desk', appAddress).href)
  for (const task of await desk.locator('article', { hasText: title }).all())
    await desk.request.post(`${desk.url()}/${await task.getAttribute('data-task')}`, {
      form: { answer: 'approve' },
    })
  await desk.close()
}
