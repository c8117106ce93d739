import { newcomerId, teaMasterId } from '@server/base/accounts'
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
