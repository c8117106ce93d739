import { home, median, openPhone, tell } from './stage.mjs'

const count = 50
const page = await openPhone()
await page.route('**/paper?*', async (route) => {
  const answer = await (await route.fetch()).json()
  const data = Array.from({ length: count }, (_, index) => ({ ...answer.data[0], id: String(index) }))
  await route.fulfill({ json: { ...answer, data } })
})
await page.goto(`${home}pkg-competition/detail/index?id=7102`)
await page.getByRole('button', { name: '开始答题' }).click()
await page.getByRole('radio').first().waitFor()

const outsideClock = await page.evaluate(async () => {
  const changes = []
  new MutationObserver((seen) => changes.push(...seen)).observe(
    document.querySelector('[data-path$="quiz/index"]'),
    {
      subtree: true,
      childList: true,
      characterData: true,
      attributes: true,
    },
  )
  await new Promise((resolve) => setTimeout(resolve, 3500))
  const clock = document.querySelector('[role="timer"]')
  return changes.filter(({ target }) => !clock.contains(target)).length
})
tell('quiz, changes outside the clock in 3 ticks', String(outsideClock), 'none')

const times = await page.evaluate(async (count) => {
  async function tap(selector) {
    await new Promise(requestAnimationFrame)
    const begin = performance.now()
    document.querySelector(selector).click()
    await Promise.resolve()
    document.body.getBoundingClientRect()
    return performance.now() - begin
  }
  const times = { answer: [], 'next question': [] }
  for (let index = 1; index < count; index++) {
    times.answer.push(await tap('[role="radio"]'))
    times['next question'].push(await tap('.bottom-bar .btn-primary'))
  }
  return times
}, count)
for (const [name, list] of Object.entries(times))
  tell(`paper of ${count}, ${name} until laid out`, `${median(list).toFixed(1)} ms`, 'under 16 ms')
await page.context().close()
