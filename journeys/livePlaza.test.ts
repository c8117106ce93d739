import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { appAddress, openApp } from './openApp'
import { press, see } from './steps'

const seePlaying = (page: Page, from = 0, until = Number.MAX_SAFE_INTEGER) =>
  page.waitForFunction(
    ([from, until]) =>
      [...document.querySelectorAll('video')].some(
        ({ src, paused, currentTime }) =>
          src.startsWith('blob:') && !paused && currentTime > from && currentTime < until,
      ),
    [from, until],
  )

test('the plaza plays what is on air, and a booking made there holds on the preview', async () => {
  const page = await openApp('pkg-live/plaza/index', { visitor: '13800000001' })
  await seePlaying(page)

  await press(page, /^预约直播：复卦夜读/)
  await see(page, '613 人预约')

  await page.goto(`${appAddress}pkg-live/preview/index?id=6004`)
  await press(page, '已预约')
  await see(page, '已取消预约')
  await press(page, '立即预约')
  await see(page, '预约成功，开播前将提醒你')
})

test('the streams of the plaza end under another page, and begin again with the plaza', async () => {
  const page = await openApp('pkg-live/plaza/index')
  await seePlaying(page)
  await press(page, '搜索直播')
  await page.waitForFunction(() => !document.querySelector('.live-player'))
  await page.goBack()
  await seePlaying(page)
})

test('a replay is found, and played by its chapters', async () => {
  const page = await openApp('pkg-live/replay-home/index')
  await press(page, '搜索直播回放')
  await press(page, '梅花易数')
  await page.getByRole('link', { name: '观梅占是怎么起的卦', exact: true }).click()

  await press(page, /动爻与互卦/)
  await seePlaying(page, 31 * 60, 48 * 60)
  await press(page, '播放速度 1x')
  await press(page, '下一章')
  await seePlaying(page, 48 * 60)
  await page.getByRole('button', { name: /体与用.*当前/ }).waitFor()
  expect(await page.locator('video').evaluate((film: HTMLVideoElement) => film.playbackRate)).toBe(1.25)

  await page.getByRole('tab', { name: '问答' }).click()
  await press(page, /三十四是怎么来的/)
  await seePlaying(page, 17 * 60, 31 * 60)
})

test('a replay whose stream cannot be had says so, and plays from the chosen chapter at the next try', async () => {
  const page = await openApp('pkg-live/replay-detail/index?id=6007')
  await page.route('**/river.m3u8*', (route) => route.fulfill({ body: 'no playlist' }), { times: 1 })
  await press(page, /两游赤壁/)
  await see(page, '视频加载失败，点此重试')
  await press(page, '重试')
  await seePlaying(page, 62 * 60, 85 * 60)
})
