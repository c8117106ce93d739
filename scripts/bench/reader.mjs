import { home, median, openNext, openPhone, tell, tellLongestTask } from './stage.mjs'

const press = (page, name, role = 'button') => page.getByRole(role, { name, exact: true }).click()

/** The library has no chapter that long, so one is said again and again. */
async function measureLongChapter() {
  const page = await openPhone()
  await page.route('**/classic/chapters/4005-1', async (route) => {
    const answer = await (await route.fetch()).json()
    answer.data.content = ''.padEnd(10_000, `${answer.data.content}\n`)
    await route.fulfill({ json: answer })
  })
  await page.goto(`${home}pkg-classics/audiobooks/index`, { waitUntil: 'networkidle' })
  await tellLongestTask(page, '10,000 characters, opening', 100, async () => {
    await openNext(page, 'pkg-classics/reader/index?bookId=4005&chapterId=4005-1')
    await page.locator('.paragraph').first().waitFor()
    await page.evaluate(() => document.fonts.ready)
  })
  await press(page, '打开阅读设置')
  await tellLongestTask(page, '10,000 characters, another size', 100, async () => {
    for (const step of ['A+', 'A+', 'A-']) await press(page, step)
  })
  await tellLongestTask(page, '10,000 characters, another paper', 100, async () => {
    for (const paper of ['夜读', '护目']) await press(page, paper, 'radio')
  })
  await page.context().close()
}

/** From the end of one sentence's sound to the beginning of the next. */
async function measurePauses() {
  const page = await openPhone({ visitor: 'guest' })
  await page.addInitScript(() => {
    const play = HTMLMediaElement.prototype.play
    let endedAt = 0
    window.pauses = []
    HTMLMediaElement.prototype.play = function () {
      this.onended = () => (endedAt = this.src.startsWith('blob:') ? performance.now() : 0)
      this.onplaying = () => endedAt && window.pauses.push(performance.now() - endedAt)
      return play.call(this)
    }
  })
  await page.goto(`${home}pkg-classics/audiobooks/player?id=4002`)
  await page.locator('.sentences').waitFor()
  await press(page, '播放')
  await page.waitForFunction(() => window.pauses.length >= 8, undefined, { timeout: 90_000 })
  const pauses = await page.evaluate(() => window.pauses)
  tell('pause between sentences, median', `${median(pauses).toFixed()} ms`, 'for information')
  tell('pause between sentences, longest', `${Math.max(...pauses).toFixed()} ms`, 'at most 300 ms')
  await page.context().close()
}

await measureLongChapter()
await measurePauses()
