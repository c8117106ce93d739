import { success } from '@server/base/answers'
import { answerWith } from '@server/testing/answerWith'
import { afterEach, expect, test, vi } from 'vitest'
import { remainingAnswerHours, splitQuestionTitle } from './question'
import { buildQuestionQuery, type QuestionQuery, questionApi } from './questionApi'

afterEach(() => void vi.useRealTimers())

test.each([
  ['【标题】正文\n【又】一行', '标题', '正文\n【又】一行'],
  ['【】正文', '', '正文'],
  ['正文【甲】', '', '正文【甲】'],
])('%j has the title %j', (text, title, body) => {
  expect(splitQuestionTitle(text)).toEqual({ title, body })
})

test.each([
  ['2026-03-01T00:48:00Z', '', 1],
  ['2026-03-01T00:00:00Z', '', 0],
  ['2026-03-02T12:00:00Z', '2026-03-03T12:00:00Z', 12],
  ['2026-03-03T00:02:00Z', '', 48], // the phone's clock is behind
  ['', '', 0],
])('asked at %j and ending at %j, a question has %i hours left', (createdAt, expiresAt, hours) => {
  vi.setSystemTime('2026-03-03T00:00:00Z')
  expect(remainingAnswerHours({ createdAt, expiresAt })).toBe(hours)
})

test.each<[QuestionQuery, string]>([
  [{ isPublic: false }, '?isPublic=false'],
  [{ circleId: '', page: 0 }, ''],
  [{ page: 1, circleId: 'a b&c' }, '?circleId=a%20b%26c&page=1'],
])('the filter %j is sent as %j', (query, text) => {
  expect(buildQuestionQuery(query)).toBe(text)
})

test('an empty answer is no question', async () => {
  answerWith(() => [200, success(null)])
  await expect(questionApi.fetchQuestion('9702')).rejects.toMatchObject({ status: 404 })
})
