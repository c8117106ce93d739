import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createGestureReader } from './swipeGestures'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** A finger that rests so many milliseconds, moves right and down, and is followed by a pause. */
type Touch = [rests: number, right: number, down: number, pause: number]

test.each<[string, Touch[], string[], boolean?]>([
  ['one tap', [[50, 0, 0, 300]], ['tap']],
  [
    'a second tap after 250 ms',
    [
      [0, 0, 0, 250],
      [0, 3, 3, 300],
    ],
    ['double tap'],
  ],
  [
    'a second tap after 300 ms',
    [
      [0, 0, 0, 300],
      [0, 0, 0, 300],
    ],
    ['tap', 'tap'],
  ],
  ['a hold, which pauses nothing', [[500, 0, 0, 400]], ['fast', 'normal']],
  ['a hold on a paused film', [[500, 0, 0, 400]], ['tap'], false],
  ['39 px up', [[50, 0, -39, 400]], []],
  ['40 px up and 30 aside', [[50, 30, -40, 400]], ['swipe 1']],
  ['40 px up and 35 aside', [[50, 35, -40, 400]], []],
  [
    'down, and a tap at once',
    [
      [50, 0, 80, 100],
      [0, 0, 0, 400],
    ],
    ['swipe -1'],
  ],
  ['a short slow pull', [[1300, 0, -80, 400]], [], false],
  ['a long slow pull', [[1300, 0, -300, 400]], ['swipe 1'], false],
])('%s', (_, touches, expected, isPlaying = true) => {
  const told: string[] = []
  const { read } = createGestureReader({
    drag() {},
    swipe: (step) => told.push(`swipe ${step}`),
    tap: () => told.push('tap'),
    doubleTap: () => told.push('double tap'),
    mayHold: () => isPlaying,
    hold: (isHeld) => told.push(isHeld ? 'fast' : 'normal'),
  })
  for (const [rests, right, down, pause] of touches) {
    read({ phase: 'start', x: 100, y: 400 })
    vi.advanceTimersByTime(rests)
    read({ phase: 'end', x: 100 + right, y: 400 + down })
    vi.advanceTimersByTime(pause)
  }
  expect(told).toEqual(expected)
})
