import { expect, test } from 'vitest'
import { formatLastOnline } from './device'
import { describeIdleTime } from './pages/assistant/assistantTexts'
import { topupLink } from './voiceReturn'
import { formatUsedTime } from './voiceSession'

test.each([
  [undefined, '还没有联网记录'],
  ['2026-03-05T11:59:01', '刚刚'],
  ['2026-03-05T12:30:00', '刚刚'],
  ['2026-03-05T11:01:00', '59 分钟前'],
  ['2026-03-05T09:05:00', '今天 09:05'],
  ['2026-03-04T23:50:00', '3月4日 23:50'],
])('last online at %s reads %s', (time, text) => {
  expect(formatLastOnline(time, Date.parse('2026-03-05T12:00:00'))).toBe(text)
})

test.each([
  [0, 'vendor', '0秒'],
  [60, 'vendor', '1分0秒'],
  [null, 'unknown', '时长未知'],
  [null, 'pending', ''],
])('%s seconds that are %s read "%s"', (usedSeconds, usageState, text) => {
  expect(formatUsedTime({ usedSeconds, usageState })).toBe(text)
})

test.each([
  [16, 90, '90 秒没有新的输入会自动结束'],
  [16, 120, '2 分钟没有新的输入会自动结束'],
  [15, 120, '15 秒内没有新的输入将自动结束'],
])('%s of %s idle seconds read %s', (left, timeout, text) => {
  expect(describeIdleTime(left, timeout)).toBe(text)
})

test.each([
  ['plaza', ''],
  ['circle_assistant', '?circleId=7&returnVoiceScene=circle_assistant&returnVoiceContextId=7'],
  ['report_dialogue', '?returnVoiceScene=report_dialogue&returnVoiceContextId=7&returnVoiceSectionId=a%26b'],
] as const)('minutes for %s are bought at "%s"', (scene, query) => {
  expect(topupLink({ scene, contextId: '7', sectionId: 'a&b' })).toBe(
    `/pkg-agent/agent/yunzhu-voice-topup${query}`,
  )
})
