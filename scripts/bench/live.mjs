import { home, openPhone, tell } from './stage.mjs'

/** The calls that a page has made once the network is quiet. */
async function open(address) {
  const page = await openPhone()
  const asked = []
  page.on('request', (request) => asked.push(request.url()))
  await page.goto(home + address, { waitUntil: 'networkidle' })
  return { page, count: (pattern) => asked.filter((url) => pattern.test(url)).length }
}

const plaza = await open('pkg-live/plaza/index')
const cards = plaza.page.getByRole('button', { name: /^正在直播/ })
tell(
  'streams asked for on the plaza, before scrolling',
  `${plaza.count(/play-url/)} of ${await cards.count()}`,
  'those in sight',
)
await plaza.page.context().close()

for (const address of ['', 'pkg-live/replay-detail/index?id=6007']) {
  const { page, count } = await open(address)
  const players = await page.locator('video').count()
  tell(
    `/${address}: scripts of the player library, players`,
    `${count(/\/hls[^/]*\.js/)}, ${players}`,
    'none without a player',
  )
  await page.context().close()
}
