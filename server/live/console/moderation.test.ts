import { newcomerId, teaMasterId } from '@server/base/accounts'
import { listNotifications } from '@server/base/notify'
import { setMark, toPerson } from '@server/content/marks'
import { callAs } from '@server/testing/callAs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

const passSeconds = (seconds: number) => void vi.setSystemTime(Date.now() + seconds * 1000)
beforeEach(() => passSeconds(0))
afterEach(() => void vi.useRealTimers())

const say = async (userId = newcomerId) =>
  (await callAs(userId, 'POST /live/rooms/6009/comment', { content: '好壶' })).message

test('a mute holds until its time is over', async () => {
  await callAs(teaMasterId, 'POST /live/rooms/6009/mute', { userId: newcomerId, durationMinutes: 5 })
  expect(await say()).toBe('你已被主播禁言')
  passSeconds(301)
  expect(await say()).toBe('success')
})

test('the rules of a room hold for everybody but its host', async () => {
  const rules = { slowModeSeconds: 10, followersOnly: true }
  await callAs(teaMasterId, 'PUT /live/rooms/6009/moderation-settings', rules)
  expect(await say()).toBe('关注主播后即可发言')
  setMark('follow', newcomerId, toPerson(teaMasterId))
  expect(await say()).toBe('success')
  passSeconds(4)
  expect(await say()).toBe('慢速模式已开启，请 6 秒后再发')
  expect([await say(teaMasterId), await say(teaMasterId)]).toEqual(['success', 'success'])
})

const comment = async (call = 'POST /comment', more = {}) =>
  (await callAs(newcomerId, call, { targetType: 'LIVE_ROOM', targetId: '6009', content: '好壶', ...more }))
    .message

test.each(['POST /comment', 'POST /interaction/comment'])('%s is no way around a mute', async (call) => {
  await callAs(teaMasterId, 'POST /live/rooms/6009/mute', { userId: newcomerId })
  expect(await comment(call)).toBe('你已被主播禁言')
})

test('slow mode counts replies, and ends with the live', async () => {
  await callAs(teaMasterId, 'PUT /live/rooms/6009/moderation-settings', { slowModeSeconds: 10 })
  const reply = () => comment('POST /comment', { parentId: '6009-on-air-0' })
  expect([await reply(), await reply()]).toEqual(['success', '慢速模式已开启，请 10 秒后再发'])
  await callAs(teaMasterId, 'PUT /live/rooms/6009/end')
  expect(await reply()).toBe('success')
})

test('the host is notified of a comment only when the live is over', async () => {
  const countNotices = () => listNotifications(teaMasterId).length
  const before = countNotices()
  await say()
  expect(countNotices()).toBe(before)
  await callAs(teaMasterId, 'PUT /live/rooms/6009/end')
  await comment()
  expect(countNotices()).toBe(before + 1)
})
