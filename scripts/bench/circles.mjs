import { home, openNext, openPhone, tell, tellLongestTask } from './stage.mjs'

const scrollToEnd = (page) =>
  page.evaluate(async () => {
    const scroller = document.querySelector('.page-scroller')
    while (scroller.scrollTop + scroller.clientHeight < scroller.scrollHeight - 1) {
      scroller.scrollBy(0, 400)
      await new Promise(requestAnimationFrame)
    }
  })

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

  await tellLongestTask(page, `scrolling through ${total} posts`, 50, () => scrollToEnd(page))
  await page.context().close()
}

async function measureLongLog() {
  const total = 2000
  const page = await openPhone({ visitor: '13800000002' })
  await page.route('**/circle-governance/101/log?*', (route) => {
    const number = new URL(route.request().url()).searchParams.get('page')
    const items = Array.from({ length: 20 }, (_, index) => ({
      id: `${number}-${index}`,
      type: index % 4 ? 'WARNING' : 'MUTE',
      status: 'EXPIRED',
      memberMasked: '江**',
      ruleText: '圈内命例与来信只供研习，不外传。',
      createdAt: '2025-03-05T01:00:00Z',
    }))
    return route.fulfill({ json: { code: 200, data: { items, total } } })
  })
  await page.goto(`${home}pkg-circle/circles/rules?id=101`)
  await page.getByText('违规处理记录').click()
  for (let shown = 20; shown < total; shown += 20)
    await page.locator('.more', { hasText: `已显示 ${shown}/` }).dispatchEvent('click')
  await page.locator('.more').waitFor({ state: 'detached' })

  await tellLongestTask(page, `scrolling through a log of ${total} sanctions`, 50, () => scrollToEnd(page))
  await page.context().close()
}

async function measureManyMembers() {
  const total = 2000
  const page = await openPhone({ visitor: '13800000002' })
  await page.route('**/circles/101/members?*', (route) => {
    const number = new URL(route.request().url()).searchParams.get('page')
    const members = Array.from({ length: 50 }, (_, index) => ({
      userId: `${number}-${index}`,
      role: index ? 'MEMBER' : 'ADMIN',
      joinedAt: '2025-03-05T01:00:00Z',
      user: { nickname: `墨友${number}${index}` },
    }))
    return route.fulfill({ json: { code: 200, data: { members, total } } })
  })
  await page.goto(`${home}pkg-circle/circles/manage?id=101`)
  for (let shown = 50; shown < total; shown += 50) {
    await page.locator('h2', { hasText: `已加载 ${shown}/` }).waitFor()
    await page.locator('.more').dispatchEvent('click')
  }
  await page.locator('.more').waitFor({ state: 'detached' })

  // Nobody has loaded so many before the dialogs have come, whose styles lay everything out anew.
  await page.waitForFunction(() => performance.now() > 5000)
  await tellLongestTask(page, `scrolling through ${total} members`, 50, () => scrollToEnd(page))
  await page.context().close()
}

await measureKeptTab()
await measureLongCircle()
await measureLongLog()
await measureManyMembers()
