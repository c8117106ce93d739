import { memberId, practitionerId, readerId } from '@server/base/accounts'
import { endRoom } from '@server/live/rooms/life'
import { findRoom } from '@server/live/rooms/rooms'
import { addSeat, findSeat, manageSeat } from '@server/live/seats/seats'
import { screen } from '@testing-library/dom'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { appHidden, appShown } from '@/platform/appVisibility'
import { getNativeExtensions, provideNativeExtensions } from '@/platform/native/extensions'
import { installFakeRtc } from '@/platform/native/fakeRtc'
import { holdRoad } from '@/testing/cutRoad'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { enterRoom, passUntil, swipe } from '@/testing/watchLive'
import { placeView } from './micViews'

let plugin: ReturnType<typeof installFakeRtc>
beforeEach(() => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  plugin = installFakeRtc()
})
afterEach(() => {
  vi.useRealTimers()
  provideNativeExtensions({})
})

// In this room the reader has applied and the member is invited; the practitioner has no seat.
const room = () => findRoom('6009')!
const seat = (userId = practitionerId) => findSeat(room(), userId)
const see = (text: string) => passUntil(() => screen.queryByText(text))
const shut = { roomId: '', isMicrophoneOpen: false, previewViewId: '' }

async function openSheet() {
  signIn(practitionerId)
  await enterRoom()
  await press('连麦')
}

async function getAccepted(mode = '语音') {
  await openSheet()
  await press(new RegExp(`^${mode}连麦`), 'radio')
  await press(`申请${mode}连麦`)
  await expect.poll(seat).toBeDefined()
  manageSeat(room(), practitionerId, 'ACCEPT')
}

async function connect(mode = '语音') {
  await getAccepted(mode)
  await see('加入前设备检查')
  await press('加入直播')
  await see(`正在${mode}连麦`)
}

test('the microphone is muted by the guest, by the host and while the app is hidden', async () => {
  await getAccepted()
  await see('麦克风开启')
  await press(/麦克风开启/)
  await press('加入直播')
  await press('开麦')
  expect(plugin).toMatchObject({ isMicrophoneOpen: true, isAudioMuted: false })

  manageSeat(room(), practitionerId, 'MUTE')
  await see('主播静音')
  await press('主播静音')
  expect(plugin.isAudioMuted).toBe(true)

  appHidden.emit()
  manageSeat(room(), practitionerId, 'UNMUTE')
  await see('静音')
  expect(plugin.isAudioMuted).toBe(true)
  appShown.emit()
  expect(plugin.isAudioMuted).toBe(false)
})

test.each<[string, () => unknown]>([
  ['the guest hangs up', () => press('断开')],
  ['the guest swipes on', swipe],
  ['the host ends it', () => manageSeat(room(), practitionerId, 'KICK')],
  ['the live ends', () => endRoom(room())],
])('camera, microphone and seat are let go when %s', async (_, end) => {
  await connect('视频')
  expect(plugin.previewViewId).not.toBe('')
  await end()
  await passUntil(() => !plugin.roomId && !seat())
  expect(plugin).toMatchObject(shut)
})

test.each<[string, () => unknown]>([
  ['a cancel', () => press('结束连麦')],
  ['a swipe', swipe],
])('%s on the way into the room never ends with an open microphone', async (_, turnAway) => {
  await getAccepted('视频')
  await see('加入前设备检查')
  const held = holdRoad('GET /live/rooms/6009/rtc-config')
  void holdRoad(`DELETE /live/rooms/6009/mics/${practitionerId}`) // so the way in stays open
  await press('加入直播')
  const goOn = await held
  await turnAway()
  goOn()
  await vi.advanceTimersByTimeAsync(3000)
  expect(plugin).toMatchObject(shut)
})

test('a seat that is still being asked for is given back after a cancel', async () => {
  await openSheet()
  const [asking, leaving] = [
    'POST /live/rooms/6009/mics',
    `DELETE /live/rooms/6009/mics/${practitionerId}`,
  ].map(holdRoad)
  await press('申请语音连麦')
  const goOn = await asking
  await press('取消申请')
  goOn()
  const leave = await leaving
  expect(seat()).toBeDefined()
  leave()
  await expect.poll(seat).toBeUndefined()
})

test('a second tap, which hits the sheet as it slides away, asks for no seat', async () => {
  await openSheet()
  const ask = await screen.findByRole('button', { name: '申请语音连麦' })
  screen.getByRole('button', { name: '暂不连麦' }).click()
  ask.click()
  await vi.advanceTimersByTimeAsync(3000)
  expect([seat(), screen.queryByText('等待中')]).toEqual([undefined, null])
})

test('a question for the microphone that is never answered does not hold up the next request', async () => {
  const requestPermissions = vi.fn(getNativeExtensions().requestPermissions)
  requestPermissions.mockReturnValueOnce(new Promise(() => {}))
  provideNativeExtensions({ ...getNativeExtensions(), requestPermissions })
  await getAccepted()
  await passUntil(() => requestPermissions.mock.calls.length)
  await press('取消申请')
  await expect.poll(seat).toBeUndefined()
  await press('连麦')
  await press('申请语音连麦')
  await expect.poll(seat).toBeDefined()
  manageSeat(room(), practitionerId, 'ACCEPT')
  await see('加入前设备检查')
})

test('an invitation reaches somebody who has the sheet open', async () => {
  await openSheet()
  addSeat(room(), { userId: practitionerId, mediaMode: 'AUDIO', source: 'INVITE' })
  await see('主播邀请你语音连麦')
})

test("another's invitation is not taken for one's own", async () => {
  signIn(practitionerId)
  await enterRoom()
  await see('连麦 1')
  expect(screen.queryByText('主播邀请你视频连麦')).toBeNull()
})

test('an invitation is accepted only after the device check', async () => {
  signIn(memberId)
  await enterRoom()
  await see('主播邀请你视频连麦')
  await press('接受邀请')
  await expect.poll(() => plugin.previewViewId).not.toBe('')
  expect([seat(memberId)?.status, plugin.roomId]).toEqual(['PENDING', ''])
  await press('加入直播')
  await see('正在视频连麦')
  expect(seat(memberId)?.status).toBe('OCCUPIED')
})

test('a refused microphone is told, and gives the seat back', async () => {
  plugin.denial = 'deniedPresent'
  await getAccepted()
  await see('语音连麦需要麦克风权限，请允许后重新申请')
  await expect.poll(seat).toBeUndefined()
})

test('who has applied before a reload waits on, and hears of a no', async () => {
  signIn(readerId)
  await enterRoom()
  await press('连麦')
  await press('申请语音连麦')
  await see('等待主播同意')
  manageSeat(room(), readerId, 'REJECT')
  await see('主播未接受本次申请')
})

test('a line that drops says so, and comes back as it was', async () => {
  await connect()
  await press('静音')
  plugin.raise('onConnectionLost')
  await see('连麦网络已断开，正在自动恢复…')
  plugin.isAudioMuted = false
  plugin.raise('onConnectionRecovery')
  await see('开麦')
  expect(plugin.isAudioMuted).toBe(true)
})

test.each([
  [0, 1, [0, 0, 100, 100]],
  [0, 3, [0, 0, 100, 60]],
  [2, 3, [50, 60, 50, 40]],
  [4, 6, [0, 80, 100 / 3, 20]],
])('picture %i of %i has its place', (position, count, place) => {
  expect(Object.values(placeView(position, count))).toEqual(place)
})
