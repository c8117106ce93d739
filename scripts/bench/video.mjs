import { home, median, openPhone, tell } from './stage.mjs'

const page = await openPhone()
const browser = await page.context().newCDPSession(page)
await page.goto(`${home}pkg-video/list/index`)
await page.getByRole('link', { name: /罗盘二十四山/ }).click()
await page.locator('video').waitFor()

/** From the lifting of the finger to the first frame of the next film. */
async function swipe() {
  await page.waitForFunction(() => document.querySelector('video').currentTime > 0.6) // as a person does, who looks first
  await page.mouse.move(150, 400)
  await page.mouse.down()
  await page.mouse.move(150, 150)
  const watch = await page.evaluateHandle(() => {
    const before = document.querySelector('video')
    const isShown = (film) => film !== before && film.style.opacity === '1'
    const time = new Promise((lifted) =>
      addEventListener('pointerup', lifted, { once: true, capture: true }),
    ).then(async ({ timeStamp }) => {
      while (!isShown(document.querySelector('video'))) await new Promise(requestAnimationFrame)
      return performance.now() - timeStamp
    })
    return { time }
  })
  await page.mouse.up()
  const time = await watch.evaluate(({ time }) => time)
  await watch.dispose()
  return time
}

async function weigh(swipes) {
  await browser.send('HeapProfiler.collectGarbage')
  const { usedSize } = await browser.send('Runtime.getHeapUsage')
  const { nodes } = await browser.send('Memory.getDOMCounters')
  const films = await page.locator('video').count()
  tell(
    `after ${swipes} swipes: memory, nodes, players`,
    `${(usedSize / 2 ** 20).toFixed(1)} MB, ${nodes}, ${films}`,
    'alike; one player',
  )
}

const times = []
while (times.length < 100) {
  times.push(await swipe())
  if ([5, 100].includes(times.length)) await weigh(times.length)
}
tell('the next film shows its first frame', `${median(times).toFixed()} ms`, 'within 200 ms')
await page.context().close()
