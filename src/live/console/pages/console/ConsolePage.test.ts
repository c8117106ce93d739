import { refuseNext } from '@server/app'
import { practitionerId, readerId, teaMasterId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { suMing } from '@server/base/authors'
import { daysAgo } from '@server/base/records'
import { endRoom } from '@server/live/rooms/life'
import { findRoom } from '@server/live/rooms/rooms'
import { findSeat, removeSeat } from '@server/live/seats/seats'
import { screen } from '@testing-library/dom'
import { afterEach, beforeEach, expect, onTestFinished, test } from 'vitest'
import { currentPagePath, goBack } from '@/core/navigation/navigation'
import { hostEnded } from '@/live/console/hostEnded'
import { provideNativeExtensions } from '@/platform/native/extensions'
import { installFakeRtc } from '@/platform/native/fakeRtc'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

beforeEach(() => signIn(teaMasterId))
afterEach(() => provideNativeExtensions({}))

const address = (source: string) => `/pkg-live/console/index?id=6009&source=${source}`
const room = () => findRoom('6009')!

async function acceptGuest(source: string) {
  await visit(address(source))
  await press(/^连麦/)
  await press('接受')
}

test('the console is in the real-time room from its first guest until the last has gone', async () => {
  const plugin = installFakeRtc()
  removeSeat(room(), suMing.id)
  await acceptGuest('obs')
  await screen.findByText('已接受连麦')
  expect(plugin).toMatchObject({ roomId: 'room_6009', isMicrophoneOpen: true })
  await press('移出')
  await expect.poll(() => plugin.isMicrophoneOpen).toBe(false)
})

test('a guest stays waiting when the host cannot enter the room', async () => {
  const plugin = installFakeRtc({ entersByItself: false })
  await acceptGuest('obs')
  await expect.poll(() => plugin.roomId).toBe('room_6009')
  plugin.raise('onError', -3301)
  await screen.findByText('TRTC 连麦失败（-3301）')
  expect(findSeat(room(), readerId)?.status).toBe('PENDING')
})

test('over the page that broadcasts, the console leaves the plugin alone', async () => {
  const plugin = installFakeRtc()
  await acceptGuest('host')
  await expect.poll(() => findSeat(room(), readerId)?.status).toBe('OCCUPIED')
  expect(plugin.roomId).toBe('')
})

test('an end that fails can be tried again, and the page below is told when it is on top again', async () => {
  const below = '/pkg-live/obs-guide/index'
  const told: string[][] = []
  onTestFinished(hostEnded.on((roomId) => told.push([roomId, currentPagePath()])))
  await (await visit(below)).push(address('host'))
  await press('下播')
  refuseNext('PUT /live/rooms/6009/end', new Refusal('服务繁忙'))
  await press('结束直播')
  await screen.findByText('服务繁忙')
  await press('结束直播')
  await expect.poll(() => told).toEqual([['6009', below]])
})

test('a host whose minutes run out is warned, and led to the packages', async () => {
  signIn(practitionerId)
  Object.assign(findRoom('6003')!, { status: 'LIVING', quality: 'hd', startTime: daysAgo(111 / 1440) })
  await visit('/pkg-live/console/index?id=6003&source=obs')
  await press(/高清时长仅剩 1\d 分钟/)
  await expect.poll(currentPagePath).toBe('/pkg-live/quality-packages/index')
})

test('a live that was ended elsewhere leads to its summary, once the console is on top', async () => {
  const above = '/pkg-live/obs-guide/index'
  const plugin = installFakeRtc()
  const app = await visit(address('obs'))
  await press(/^连麦/)
  await press('接受')
  await screen.findByText('已接受连麦')
  await press('关闭')
  await app.push(above)
  endRoom(room())
  await expect.poll(() => plugin.isMicrophoneOpen, { timeout: 10_000 }).toBe(false)
  expect(currentPagePath()).toBe(above)
  goBack()
  await expect.poll(currentPagePath, { timeout: 10_000 }).toBe('/pkg-live/end/index?id=6009')
}, 30_000)

test('the console of a live that is over opens its summary', async () => {
  endRoom(room())
  await visit(address('obs'))
  await expect.poll(currentPagePath).toBe('/pkg-live/end/index?id=6009')
})
