import { memberId, poetId, readerId, teaMasterId } from '@server/base/accounts'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { provideNativeExtensions } from '@/platform/native/extensions'
import { installFakeRtc } from '@/platform/native/fakeRtc'
import { cutRoad } from '@/testing/cutRoad'
import { signIn } from '@/testing/signIn'
import type { RtcConfig } from './micSeat'
import { micSeatApi } from './micSeatApi'
import { createRtcBridge } from './rtcBridge'

afterEach(() => {
  vi.useRealTimers()
  provideNativeExtensions({})
})

test('an application passes over the seats that are taken, and over nothing else', async () => {
  signIn(poetId)
  await expect(micSeatApi.request('6009', 'AUDIO', 1)).rejects.toThrow('麦位已被占用')
  cutRoad('POST /live/rooms/6009/mics', 'there')
  await expect(micSeatApi.request('6009')).rejects.toThrow()
  expect(await micSeatApi.request('6009')).toMatchObject({ position: 4, status: 'PENDING' })
})

test('nobody is let into the room before both sides have agreed', async () => {
  signIn(readerId)
  await expect(micSeatApi.respondInvite('6009', 'ACCEPT')).rejects.toThrow()
  await expect(micSeatApi.getRtcConfig('6009')).rejects.toThrow('上麦后')
  signIn(teaMasterId)
  await expect(micSeatApi.manage('6009', memberId, 'ACCEPT')).rejects.toThrow('邀请须由对方接受')
  signIn(memberId)
  await micSeatApi.respondInvite('6009', 'ACCEPT')
  expect(await micSeatApi.getRtcConfig('6009')).toMatchObject({ role: 'GUEST', canPublishVideo: true })
})

function beginToEnter() {
  vi.useFakeTimers()
  const plugin = installFakeRtc({ entersByItself: false })
  const bridge = createRtcBridge()
  onTestFinished(bridge.teardownLiveRtc)
  return { plugin, bridge, entering: bridge.enterRtcRoomAsAudioGuest({ canPublishAudio: true } as RtcConfig) }
}

test.each<[string, (scene: ReturnType<typeof beginToEnter>) => unknown]>([
  ['进入连麦房间失败（0）', ({ plugin }) => plugin.raise('onEnterRoom')],
  ['TRTC 连麦失败（-1）', ({ plugin }) => plugin.raise('onError')],
  ['进入连麦房间超时，请检查网络后重试', () => vi.advanceTimersByTime(12_000)],
  ['连麦已取消', ({ bridge }) => bridge.teardownLiveRtc()],
])('after "%s" a late answer opens no microphone', async (text, happen) => {
  const scene = beginToEnter()
  happen(scene)
  scene.plugin.raise('onEnterRoom', 35)
  await expect(scene.entering).rejects.toThrow(text)
  expect([scene.plugin.isMicrophoneOpen, scene.bridge.isInRoom()]).toEqual([false, false])
})

const hostConfig = { role: 'HOST', streamId: 's', mediaMode: 'VIDEO', canPublishVideo: true } as RtcConfig

test('a teardown right behind the answer still opens no camera', async () => {
  const plugin = installFakeRtc({ entersByItself: false })
  const bridge = createRtcBridge()
  const entering = bridge.enterRtcRoomAsAnchor(hostConfig, 'view')
  plugin.raise('onEnterRoom', 1)
  bridge.teardownLiveRtc()
  await expect(entering).rejects.toThrow('已取消')
  expect(plugin).toMatchObject({ previewViewId: '', roomId: '' })
})

test.each([
  [{ canPublishVideo: false }, '当前账号没有视频连麦权限'],
  [{ streamId: '' }, '服务端未返回直播流标识'],
])('nobody enters with a camera and %o', async (changes, text) => {
  const plugin = installFakeRtc()
  await expect(createRtcBridge().enterRtcRoomAsAnchor({ ...hostConfig, ...changes }, 'view')).rejects.toThrow(
    text,
  )
  expect(plugin.roomId).toBe('')
})

test('a guest enters with the camera that they have chosen, and sees others while those send a picture', async () => {
  const plugin = installFakeRtc()
  const bridge = createRtcBridge()
  bridge.startGuestPreview('view')
  bridge.switchRtcCamera(false)
  await bridge.enterRtcRoomAsAnchor({ ...hostConfig, role: 'GUEST', streamId: '' }, 'view')
  expect(plugin).toMatchObject({ previewViewId: 'view', isFrontCamera: false, isMicrophoneOpen: false })

  for (const userId of ['stays', 'covers', 'leaves']) bridge.startRtcRemoteView(userId, `view-${userId}`)
  plugin.raise('onUserVideoAvailable', 'stays', 'true')
  plugin.raise('onUserVideoAvailable', 'covers', 'false')
  plugin.raise('onRemoteUserLeaveRoom', 'leaves')
  expect([...plugin.remoteViews.keys()]).toEqual(['stays'])
  bridge.teardownLiveRtc()
  expect([plugin.remoteViews.size, plugin.previewViewId]).toEqual([0, ''])
})
