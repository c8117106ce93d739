import { build, preview, runnerImport } from 'vite'
import { launchBrowser } from '../chromium.mjs'

// What every measurement stands on: the app as people get it, its stand-in server, and a browser.

export const outDir = 'node_modules/.tmp/bench'
await build({ logLevel: 'warn', build: { outDir, reportCompressedSize: false } })
await (await runnerImport('./server/vitePlugin.ts')).module.buildServer()
const server = await preview({ logLevel: 'warn', build: { outDir }, preview: { port: 0, host: '127.0.0.1' } })
const browser = await launchBrowser()
const { beVisitor } = (await runnerImport('./scripts/visitor.ts')).module

export const home = server.resolvedUrls.local[0]

export const median = (numbers) =>
  numbers.toSorted((one, other) => one - other)[Math.floor(numbers.length / 2)]
export const tell = (what, figure, goal) =>
  console.log(`${what.padEnd(46)}${figure.padStart(12)}   (${goal})`)

/** Signed in as the reader, unless another visitor is named. */
export async function openPhone(who = {}) {
  const context = await browser.newContext({ viewport: { width: 375, height: 812 }, deviceScaleFactor: 2 })
  await beVisitor(context, home, who)
  return context.newPage()
}

/** Tells the longest task of the page while `act` runs. It must not load the app anew. */
export async function tellLongestTask(page, what, limit, act) {
  const tasks = await page.evaluateHandle(() => {
    const tasks = []
    new PerformanceObserver((list) => tasks.push(...list.getEntries())).observe({ type: 'longtask' })
    return tasks
  })
  await act()
  await page.waitForTimeout(200)
  const longest = await tasks.evaluate((tasks) => Math.max(0, ...tasks.map(({ duration }) => duration)))
  tell(what, longest ? `${longest.toFixed()} ms` : 'none', `no task over ${limit} ms`)
}

/** Opens a page as a typed address does, but without loading the app anew; resolves with the time to its first frame. */
export const openNext = (page, address) =>
  page.evaluate(async (address) => {
    const begin = performance.now()
    history.pushState(null, '', `/h5/${address}`)
    dispatchEvent(new PopStateEvent('popstate'))
    const frame = () => new Promise(requestAnimationFrame)
    while (!document.querySelector(`.page[data-path="${address.split('?')[0]}"]`)) await frame()
    await frame()
    return performance.now() - begin
  }, address)

export async function closeStage() {
  await browser.close()
  await server.close()
}
