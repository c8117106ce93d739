import { refuseNext } from '@server/app'
import { endSessions, memberId, poetId, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { openRoom, postToRoom } from '@server/im/rooms'
import { callAs } from '@server/testing/callAs'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import type { SdkMessage } from '@/platform/chat/chatService'
import { cutRoad, holdRoad } from '@/testing/cutRoad'
import { signIn } from '@/testing/signIn'
import { getChatSdkClient } from './chatSdkClient'

const chat = getChatSdkClient()

beforeEach(() => signIn())

function listen(): SdkMessage[] {
  const heard: SdkMessage[] = []
  onTestFinished(chat.onMessage((messages) => heard.push(...messages)))
  return heard
}

test('all who ask at once share one sign-in, which a failed import does not stop', async () => {
  const calls = vi.spyOn(globalThis, 'fetch')
  refuseNext('POST /im/account/import', new Refusal('导入失败'))
  await Promise.all([chat.getConversationList(), chat.getJoinedGroupList()])
  expect(calls.mock.calls.filter(([address]) => /user-sig|login/.test(String(address)))).toHaveLength(2)
})

test.each(['POST /im/user-sig', 'POST /im/account/import', 'POST /dev/chat/login'])(
  'a sign-in that waits at %s when the account changes never serves the next one',
  async (call) => {
    const held = holdRoad(call)
    const first = chat.sendText(poetId, '林砚写的').catch((error: Error) => error.message)
    const goOn = await held
    signIn(memberId)
    const second = chat.sendText(poetId, '温知夏写的')
    goOn()

    expect(await first).toBe('登录账号已变更，请重新操作')
    expect((await second).from).toBe(memberId)
    expect((await chat.getC2CHistory(poetId)).messageList.map(({ payload }) => payload.text)).toEqual([
      '温知夏写的',
    ])
  },
)

test('after a failed sign-in, and after being thrown out, the next call signs in anew', async () => {
  refuseNext('POST /im/user-sig', new Refusal('签名服务繁忙'))
  await expect(chat.ensureLogin()).rejects.toThrow('签名服务繁忙')
  await chat.ensureLogin()

  endSessions(readerId)
  await expect.poll(() => chat.isLoggedIn.value).toBe(false)
  signIn()
  expect(await chat.getJoinedGroupList()).not.toEqual([])
})

test('what is said while the connection is broken is heard afterwards, once', async () => {
  await chat.ensureLogin()
  const heard = listen()
  cutRoad('POST /dev/chat/news', 'back')
  for (const [place, text] of ['雨停了', '出来走走'].entries()) {
    await callAs(poetId, 'POST /im/fallback/c2c/send', { toUserId: readerId, text })
    await expect.poll(() => heard.length).toBeGreaterThan(place)
  }
  expect(heard.map(({ payload }) => payload.text)).toEqual(['雨停了', '出来走走'])
})

test('a live room is heard between joining and leaving', async () => {
  openRoom('room-1')
  const heard = listen()
  await chat.joinGroup('room-1')
  postToRoom('room-1', poetId, { data: '{"type":"LIVE_GIFT"}' })
  await chat.quitGroup('room-1')
  postToRoom('room-1', poetId, { text: '人走了' })
  await chat.sendText(poetId, '下播了吗')
  await expect
    .poll(() => heard)
    .toMatchObject([
      { conversationType: 'GROUP', to: 'room-1', nick: '苏晚晴', payload: { data: '{"type":"LIVE_GIFT"}' } },
      { flow: 'out' },
    ])
})
