import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { appAddress, newPhone, openApp } from './openApp'
import { button, fill, press, see } from './steps'

/** Looks behind the page, at the devices that it opens and at the sound that reaches it from others in the room. */
async function watchDevices(page: Page) {
  const used = await page.evaluateHandle(() => {
    const used = { tracks: [] as MediaStreamTrack[], calls: [] as RTCPeerConnection[] }
    const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices)
    navigator.mediaDevices.getUserMedia = async (wanted) => {
      const stream = await open(wanted)
      used.tracks.push(...stream.getTracks())
      return stream
    }
    window.RTCPeerConnection = class extends RTCPeerConnection {
      constructor() {
        super()
        used.calls.push(this)
      }
    }
    return used
  })
  return {
    listOpen: () =>
      used.evaluate(({ tracks }) =>
        tracks.flatMap(({ kind, readyState }) => (readyState === 'live' ? kind : [])).sort(),
      ),
    hasHeard: () =>
      used.evaluate(async ({ calls }) => {
        const reports = await Promise.all(
          calls.flatMap((call) => (call.connectionState === 'connected' ? call.getStats() : [])),
        )
        return reports.some((report) =>
          [...report.values()].some((one) => one.type === 'inbound-rtp' && one.totalAudioEnergy > 0),
        )
      }),
  }
}

/** The test card that the browser has for a camera is pure green, as nothing is in the sample films. */
const seesHostsCamera = (page: Page) =>
  page.getByLabel('直播画面').evaluate((video: HTMLVideoElement) => {
    const pen = new OffscreenCanvas(1, 1).getContext('2d')!
    if (video.videoWidth) pen.drawImage(video, 0, 0, 1, 1)
    const [red, green, blue] = pen.getImageData(0, 0, 1, 1).data
    return green > red + blue + 40
  })

const countRows = (page: Page, text: string) =>
  page.getByRole('list', { name: '公屏' }).getByText(text).count()

test('a host goes on air from the phone; a viewer watches, comments, gives, speaks from a seat and leaves; the host ends it', async () => {
  const host = await openApp('pkg-live/manage/index', { visitor: '13800000002' })
  const hostDevices = await watchDevices(host)
  await host
    .getByRole('article')
    .filter({ hasText: '竖屏' })
    .getByRole('button', { name: '开始直播' })
    .first()
    .click()
  await press(host, '开播')
  await see(host, '推流稳定')
  await expect.poll(hostDevices.listOpen).toEqual(['audio', 'video'])

  const address = `pkg-live/watch/index${new URL(host.url()).search}`
  async function enter(visitor: string) {
    const page = await newPhone({ visitor })
    onTestFinished(() => page.context().close())
    const inChat = page.waitForResponse('**/chat/joinRoom')
    await page.goto(appAddress + address)
    await inChat
    await expect.poll(() => seesHostsCamera(page)).toBe(true)
    return page
  }
  const [viewer, onlooker] = [await enter('13800000006'), await enter('13800000001')]

  await press(viewer, /^说点什么/)
  await fill(viewer, '发送公屏消息', '先生，晚上好')
  await press(viewer, '发送')
  await press(viewer, '心意')
  await press(viewer, '确认限额并开启提醒')
  await press(viewer, /湖笔/, 'radio')
  await press(viewer, '送出心意')
  await press(viewer, '确认送出')
  await see(host, '送出 湖笔 x1')
  // It travels behind the gift, so whoever has it has had every copy of that.
  await press(host, '回复')
  await fill(host, '回复直播公屏', '谢谢周先生')
  await press(host, '发送')
  for (const page of [host, viewer, onlooker]) {
    await see(page, '谢谢周先生')
    expect([await countRows(page, '先生，晚上好'), await countRows(page, '送出 湖笔 x1')]).toEqual([1, 1])
  }

  const guestDevices = await watchDevices(viewer)
  await press(viewer, '连麦')
  await press(viewer, '申请语音连麦')
  await press(host, '接通')
  await press(viewer, '加入直播')
  await see(host, '语音 · 正在发言')
  await expect.poll(hostDevices.hasHeard).toBe(true)
  await expect.poll(guestDevices.hasHeard).toBe(true)
  expect(await guestDevices.listOpen()).toEqual(['audio'])
  await press(viewer, '断开')
  await expect.poll(guestDevices.listOpen).toEqual([])
  await button(host, /正在发言/).waitFor({ state: 'detached' })
  await viewer.close()

  // The notice stays for three seconds only, so the page itself looks out for it.
  const toldOfEnd = onlooker.waitForFunction(() => document.body.textContent?.includes('直播已结束'))
  await press(host, '结束')
  await press(host, '结束直播')
  await host.waitForURL(/pkg-live\/end/)
  expect(await hostDevices.listOpen()).toEqual([])
  await toldOfEnd
})

test('a host who reloads in the console is on air again', async () => {
  const host = await openApp('pkg-live/host/index?id=6009', { visitor: '13800000011' })
  await see(host, '推流稳定')
  await press(host, '更多控制')
  await see(host, '直播画面正在后台持续推送')
  await host.reload()
  await see(host, '推流稳定')
})
