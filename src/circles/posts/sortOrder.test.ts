import { expect, test } from 'vitest'
import { sortBy } from './sortOrder'

test('the newest comes first, in whatever zone its time is written; what has no time comes last', () => {
  const undated = { createdAt: undefined }
  const earlier = { createdAt: '2026-03-05T09:00:00+08:00' }
  const later = { createdAt: '2026-03-05T02:00:00.000Z' }
  expect(sortBy('latest', [undated, earlier, later])).toEqual([later, earlier, undated])
})
