import { expect, test } from 'vitest'
import { needsTimeDivider } from './chatMessages'

test.each([
  ['the first message', 1_000_000, undefined, true],
  ['five minutes later', 1_300_000, 1_000_000, false],
  ['a moment more', 1_300_001, 1_000_000, true],
  ['a message without a time', undefined, 1_000_000, false],
])('%s: the time is told', (_, time, previous, isTold) => {
  expect(needsTimeDivider(time, previous)).toBe(isTold)
})
