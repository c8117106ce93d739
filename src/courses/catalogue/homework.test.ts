import { expect, test } from 'vitest'
import { toHomeworkResult } from './homework'

test('the time of handing in is told by the clock of the phone, whatever zone the server writes', () => {
  const handedIn = new Date(2026, 2, 5, 1, 5)
  const inBeijing = new Date(handedIn.getTime() + 8 * 3_600_000).toISOString().replace('Z', '+08:00')
  for (const createdAt of [handedIn.toISOString(), inBeijing])
    expect(toHomeworkResult({ createdAt }).submittedAt).toBe('2026-03-05 01:05')
})
