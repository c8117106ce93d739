import { expect, test } from 'vitest'
import { useDraft } from '@/core/page/useDraft'
import { needsTimeDivider } from './chatMessages'

test.each([
  ['the first message', 1_000_000, undefined, true],
  ['five minutes later', 1_300_000, 1_000_000, false],
  ['a moment more', 1_300_001, 1_000_000, true],
  ['a message without a time', undefined, 1_000_000, false],
])('%s: the time is told', (_, time, previous, isTold) => {
  expect(needsTimeDivider(time, previous)).toBe(isTold)
})

test('a text that was not sent comes back, before what was written meanwhile', async () => {
  const sent: string[] = []
  const { draft, submit } = useDraft(async (text) => {
    sent.push(text)
    throw new Error()
  })
  draft.value = ' 何为潜龙 '
  const sending = submit()
  expect(draft.value).toBe('')
  draft.value = '又问一句'
  expect(await submit()).toBe(false) // one at a time
  await sending
  expect([sent, draft.value]).toEqual([['何为潜龙'], '何为潜龙\n又问一句'])
})
