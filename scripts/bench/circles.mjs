import { home, openNext, openPhone, tell, tellLongestTask } from './stage.mjs'

/** The server never answers: what is shown has come from the device. */
async function measureKeptTab() {
  const page = await openPhone({ visitor: 'guest' })
  await page.goto(`${home}pages/circles/index`)
  await page.getByText('了解圈子').first().waitFor()
  await page.route('**/api/v1/circles**', () => {})
  await page.goto(`${home}pkg-auth/login/index`)
  await page.getByRole('tab', { name: '密码登录' }).waitFor()
  const time = await openNext(page, 'pages/circles/index')
  const cards = await page.getByText('了解圈子').count()
  tell(`circles tab, first frame with ${cards} kept circles`, `${time.toFixed()} ms`, 'at once, with 4')
  await page.context().close()
}

async function measureLongCircle() {
  const total = 500
  const page = await openPhone()
  await page.route('**/circles/103/posts?*', async (route) => {
    const number = Number(new URL(route.request().url()).searchParams.get('page'))
    const answer = await (
      await route.fetch({
        url: route
          .request()
          .url()
          .replace(/page=\d+/, 'page=1'),
      })
    ).json()
    const { posts: samples } = answer.data
    const posts = Array.from({ length: 20 }, (_, index) => ({
      ...samples[index % samples.length],
      id: `${number}-${index}`,
    }))
    await route.fulfill({ json: { ...answer, data: { posts, total } } })
  })
  await page.goto(`${home}pkg-circle/circles/detail?id=103`)
  for (let shown = 20; shown < total; shown += 20)
    await page.getByText(`已显示 ${shown}/`).dispatchEvent('click')
  await page.getByText('已到卷尾').waitFor()

  await tellLongestTask(page, `scrolling through ${total} posts`, 50, () =>
    page.evaluate(async () => {
      const scroller = document.querySelector('.page-scroller')
      while (scroller.scrollTop + scroller.clientHeight < scroller.scrollHeight - 1) {
        scroller.scrollBy(0, 400)
        await new Promise(requestAnimationFrame)
      }
    }),
  )
  await page.context().close()
}

await measureKeptTab()
await measureLongCircle()
