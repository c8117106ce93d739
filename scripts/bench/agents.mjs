import { home, openPhone, tellLongestTask } from './stage.mjs'

const answer = '子曰：学而时习之，不亦说乎？有朋自远方来，不亦乐乎？\n'

/** The stand-in server has no talk of this length. */
async function measureReveal() {
  const page = await openPhone()
  const data = Array.from({ length: 200 }, (_, place) =>
    place % 2
      ? { role: 'assistant', content: answer.repeat(4) }
      : { role: 'user', content: '这一句怎么讲？' },
  )
  await page.route('**/chat-history/*', (route) => route.fulfill({ json: { code: 200, data } }))
  await page.route('**/chat', (route) =>
    route.fulfill({ json: { code: 200, data: { content: answer.repeat(30) } } }),
  )
  await page.goto(`${home}pkg-agent/agent/chat?id=b1000001-0000-0000-0000-000000000001`)
  const leaves = page.locator('article.sheet-of-paper')
  await leaves.nth(99).waitFor()
  await page.getByRole('textbox').fill('再讲一遍')
  await page.keyboard.press('Enter')
  await tellLongestTask(page, 'a long answer is revealed below 200 messages', 50, () =>
    page.waitForFunction(() => document.querySelectorAll('article.sheet-of-paper').length > 100, undefined, {
      polling: 500,
    }),
  )
  await page.context().close()
}

await measureReveal()
