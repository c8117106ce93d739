import { home, openPhone, tellLongestTask } from './stage.mjs'

const comments = Array.from({ length: 1000 }, (_, index) => ({
  id: String(index),
  content: `第 ${index + 1} 条：读完把手机放下，去窗前站了一会儿。`,
  createdAt: new Date(Date.now() - index * 3_600_000).toISOString(),
  target: { id: '2001', type: 'article', title: '冬至：最长的夜' },
}))

const page = await openPhone()
await page.route('**/users/me/comments*', (route) => {
  const end = Number(new URL(route.request().url()).searchParams.get('page')) * 20
  return route.fulfill({ json: { code: 200, data: { items: comments.slice(end - 20, end) } } })
})
await page.goto(`${home}pkg-mine/my-comments/index`)
await page.locator('article').first().waitFor()

await tellLongestTask(page, "1,000 of one's own comments, page by page", 50, () =>
  page.evaluate(async (count) => {
    const cards = document.getElementsByTagName('article')
    while (cards.length < count) {
      cards[cards.length - 1].scrollIntoView()
      await new Promise(requestAnimationFrame)
    }
  }, comments.length),
)
await page.context().close()
