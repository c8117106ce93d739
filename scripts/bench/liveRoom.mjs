import { home, openNext, openPhone, tell, tellLongestTask } from './stage.mjs'

// A busy room: 20 comments and 5 gifts a second for a minute, in front of one viewer.

const address = 'pkg-live/watch/index?id=6009'
const seconds = 60

async function call(method, path, body, token) {
  const answer = await fetch(new URL(`/api/v1${path}`, home), {
    method,
    headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
    body: JSON.stringify(body),
  })
  const { code, message, data } = await answer.json()
  if (code !== 200) throw new Error(`${path}: ${message}`)
  return data
}

/** They are verified, and each has the hundred coins of a beginner. */
const givers = await Promise.all(
  ['02', '03', '06', '08', '09', '10', '12', '13'].map(async (last) => {
    const signIn = { phone: `138000000${last}`, password: 'modeng123' }
    const { accessToken } = await call('POST', '/auth/login/phone', signIn)
    const limits = { singleLimitCoin: 100, dailyLimitCoin: 500 }
    await call('PUT', '/live/gift-spending-preference', limits, accessToken)
    return accessToken
  }),
)

let [said, given] = [0, 0]
const say = () =>
  call('POST', '/live/rooms/6009/comment', { content: `第 ${++said} 泡，香气还在` }, givers[said % 8])
/** One in twenty-five is grand enough for a combo. */
function give() {
  const gift = { giftId: ++given % 25 ? 'osmanthus' : 'brush', idempotencyKey: crypto.randomUUID() }
  return call('POST', '/live/rooms/6009/gifts', gift, givers[given % 8])
}

async function crowd(duration) {
  const begin = Date.now()
  for (let round = 1; round <= duration * 5; round++) {
    await Promise.all([say(), say(), say(), say(), give()])
    await page.waitForTimeout(Math.max(0, begin + round * 200 - Date.now()))
  }
  await page.getByText(`第 ${said} 泡`).waitFor()
}

const page = await openPhone()
await page.addInitScript(() => {
  const intervals = new Set()
  const [set, clear] = [setInterval, clearInterval]
  Object.assign(window, {
    intervals,
    setInterval: (...given) => [...intervals.add(set(...given))].at(-1),
    clearInterval: (id) => intervals.delete(id) && clear(id),
  })
})
const browser = await page.context().newCDPSession(page)
await browser.send('Performance.enable')

async function weigh() {
  await browser.send('HeapProfiler.collectGarbage')
  const { metrics } = await browser.send('Performance.getMetrics')
  const { JSHeapUsedSize, JSEventListeners } = Object.fromEntries(
    metrics.map(({ name, value }) => [name, value]),
  )
  const intervals = await page.evaluate(() => window.intervals.size)
  return { megabytes: JSHeapUsedSize / 2 ** 20, listeners: JSEventListeners, intervals }
}

async function enter() {
  await Promise.all([page.waitForResponse(/\/presence$/), openNext(page, address)])
  await page.waitForTimeout(3000) // the chat signs in and joins
}

async function leave() {
  await page.getByRole('button', { name: '退出直播间' }).click()
  await page.getByRole('button', { name: '退出', exact: true }).click()
  await page.waitForTimeout(2000)
}

// The first visit fetches the code and opens the chat, which both stay.
await page.goto(`${home}pkg-live/obs-guide/index`, { waitUntil: 'networkidle' })
await enter()
await leave()
const before = await weigh()

await enter()
await crowd(10)
const warm = await weigh()
await tellLongestTask(page, 'a minute of 20 comments and 5 gifts a second', 50, () => crowd(seconds))
tell(
  'memory that it has added',
  `${((await weigh()).megabytes - warm.megabytes).toFixed(1)} MB`,
  'under 1 MB',
)

await leave()
let calls = 0
page.on('request', (request) => (calls += Number(/\/live\/|\/films\//.test(request.url()))))
await page.waitForTimeout(21_000)
const after = await weigh()
tell('calls for the room after leaving it', String(calls), 'none')
tell(
  'listeners, intervals that outlive it',
  `${after.listeners - before.listeners}, ${after.intervals - before.intervals}`,
  'none',
)
await page.context().close()
