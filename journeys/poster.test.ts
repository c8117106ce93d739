import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { appAddress, openApp } from './openApp'
import { scan } from './scan'
import { press, see } from './steps'

const poster = 'pkg-circle/common/share-poster/index'

/** Saves the poster, and answers the page that the code in the file leads to. */
async function saveAndScan(page: Page): Promise<string> {
  const [file] = await Promise.all([
    page.waitForEvent('download'),
    see(page, '海报已保存'), // gone again by the time that the code is read
    press(page, '保存到相册'),
  ])
  const link = await scan(page, await file.path())
  return link?.replace(/^.*?\/(?=pkg-|pages\/)/, '') ?? ''
}

test('an article is shared as a poster, whose code opens it for a stranger, in every theme', async () => {
  const page = await openApp('pkg-circle/articles/detail?id=2001', { visitor: '13800000001' })
  await press(page, /^分享/)
  await press(page, '生成分享海报')
  const title = (await page.getByRole('img', { name: /^海报：/ }).getAttribute('aria-label'))!.slice(3)

  const addresses = new Set<string>()
  for (const name of ['经典金', '水墨', '朱砂', '青瓷']) {
    await page.getByRole('radio', { name }).click()
    addresses.add(await saveAndScan(page))
  }
  expect([...addresses]).toEqual(['pkg-circle/articles/detail?id=2001'])

  await see(await openApp([...addresses][0]), title)
})

test('the code of each kind of poster holds the address of its thing', async () => {
  const addresses = {
    'type=invite': 'pages/index/index',
    'type=circle&targetId=103': 'pkg-circle/circles/detail?id=103',
    'type=circle&targetId=103&code=XUEER8': 'pkg-circle/circles/preview?id=103&code=XUEER8',
    'type=post&targetId=7011&circleId=': 'pkg-circle/circles/post?id=7011&circleId=',
    'type=video&targetId=3008': 'pkg-video/detail/index?id=3008',
    'type=live&targetId=6004': 'pkg-live/watch/index?id=6004',
    'type=product&targetId=5001': 'pkg-mall/product/detail?id=5001',
    'type=course&targetId=1001': 'pkg-course/detail/index?id=1001',
    'type=classic&targetId=4002': 'pkg-classics/detail/index?id=4002',
  }
  const page = await openApp('', { visitor: '13800000006' })
  for (const [query, address] of Object.entries(addresses)) {
    await page.goto(`${appAddress}${poster}?${query}`)
    expect(await saveAndScan(page)).toBe(address)
  }
})

test('without a public address all pages are drawn; sharing waits for it, and says when there is none', async () => {
  const page = await openApp('', { visitor: '13800000003' })
  let answer = (route: Route) => route.abort()
  await page.route('**/system/public/brand-config', (route) => answer(route))

  const shown = {
    'pkg-video/detail/index?id=3008': /^分享/,
    'pkg-classics/detail/index?id=4002': '分享当前古籍',
    'pkg-circle/circles/detail?id=103': '分享圈子',
    'pkg-operator/station-home/index?ref=XILING': '分享分站',
  }
  for (const [address, name] of Object.entries(shown)) {
    await page.goto(appAddress + address)
    await press(page, name)
    await press(page, '复制分享链接')
    await see(page, '未配置 H5 公网地址，无法生成分享链接')
  }

  let arrive = () => {}
  const arrival = new Promise<void>((resolve) => (arrive = resolve))
  answer = (route) => arrival.then(() => route.continue())
  await page.reload()
  await press(page, '分享分站')
  await press(page, '复制分享链接')
  arrive()
  await see(page, '链接已复制')
})
