import { expect, test } from 'vitest'
import { isEdgeSwipe } from './edgeSwipe'

test.each([
  [{ x: 26, y: 300 }, { x: 108, y: 356, time: 850 }, true],
  [{ x: 27, y: 300 }, { x: 200, y: 300, time: 100 }, false],
  [{ x: 10, y: 300 }, { x: 91, y: 300, time: 100 }, false],
  [{ x: 10, y: 300 }, { x: 200, y: 243, time: 100 }, false],
  [{ x: 10, y: 300 }, { x: 200, y: 300, time: 851 }, false],
])('from %o to %o', (start, end, isSwipe) => {
  expect(isEdgeSwipe({ ...start, time: 0 }, end)).toBe(isSwipe)
})
