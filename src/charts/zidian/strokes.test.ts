import { expect, test } from 'vitest'
import { type StrokeData, timeWriting } from './strokes'

// On a square of 1040 one unit is one pixel: the first stroke takes 300 + 210 ms, the dot after it 300.
const data: StrokeData = {
  strokes: ['M 0 0 Z', 'M 0 0 Z'],
  medians: [
    [
      [0, 0],
      [120, 160],
      [120, 480],
    ],
    [[50, 50]],
  ],
}

test.each([
  ['half-way through the first stroke', 255, 0, 0.5],
  ['resting after it', 769, 1, 0],
  ['half-way through the second', 920, 1, 0.5],
  ['resting long on the whole character', 2269, 2, 0],
  ['in the next round', 2270 + 255, 0, 0.5],
])('%s', (_, elapsed, written, progress) => {
  expect(timeWriting(data, 1040)(elapsed)).toEqual({ written, progress })
})
