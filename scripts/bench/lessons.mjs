import { home, openNext, openPhone, tellLongestTask } from './stage.mjs'

const page = await openPhone()
await page.route('**/courses/1003/chapters', async (route) => {
  const answer = await (await route.fetch()).json()
  const more = Array.from({ length: 200 - answer.data.length }, (_, index) => ({
    id: `more-${index}`,
    title: `续讲 ${index + 1}`,
    duration: 1800,
    sortOrder: 100 + index,
  }))
  await route.fulfill({ json: { ...answer, data: [...answer.data, ...more] } })
})
await page.goto(`${home}pkg-course/learn/index`)
await page.getByText('在学课程').waitFor()

await tellLongestTask(page, 'an outline of 200 lessons opens', 50, async () => {
  await openNext(page, 'pkg-course/player/index?id=1003&lesson=1003-4')
  await page.getByText('续讲 192').waitFor({ state: 'attached' })
})
await tellLongestTask(page, 'the film plays while progress is saved', 50, async () => {
  await page.locator('video').evaluate((film) => film.play())
  await page.waitForResponse('**/chapters/*/progress')
  await page.waitForResponse('**/chapters/*/progress')
})
await page.context().close()
