import { newcomerId } from '@server/base/accounts'
import { expect, test } from 'vitest'
import { keepHistory } from '@/content/chat/keptHistory'
import { signIn } from '@/testing/signIn'
import { conversationDayGroup, summarizeMessage } from './conversation'

const midnight = new Date().setHours(0, 0, 0, 0)
const day = 86_400_000

test.each([
  [midnight, '今天'],
  [midnight - 1, '昨天'],
  [midnight - 6 * day, '本周'],
  [midnight - 6 * day - 1, '更早'],
  ['soon', '更早'],
])('%s is listed under %s', (time, group) => expect(conversationDayGroup(time)).toBe(group))

test.each([
  ['**重点**\n> 引文', '重点 引文'],
  ['###', '继续对话'],
  ['𠮷'.repeat(49), `${'𠮷'.repeat(48)}…`],
])('%j in one line', (message, summary) => expect(summarizeMessage(message)).toBe(summary))

test('the next person on the device does not go on with the former one’s talk', () => {
  signIn()
  const history = keepHistory()
  history.add('我的地址', '答')
  expect(history.read()).toHaveLength(2)
  signIn(newcomerId)
  expect(history.read()).toEqual([])
})
