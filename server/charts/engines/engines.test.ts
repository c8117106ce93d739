import { expect, test } from 'vitest'
import { engines } from '.'
import { sampleBodies } from './sampleBodies'

const moments = Array.from({ length: 67 }, (_, i) => ({
  year: 1900 + 3 * i,
  month: 1 + (i % 12),
  day: 1 + ((5 * i) % 28),
  hour: (7 * i) % 24,
  minute: (11 * i) % 60,
}))
moments.push({ year: 1900, month: 1, day: 1, hour: 0, minute: 0 })
moments.push({ year: 2100, month: 12, day: 31, hour: 23, minute: 59 })

test('there is a sample for each tool', () => {
  expect(Object.keys(sampleBodies).sort()).toEqual(Object.keys(engines).sort())
})

test('the last days of the lunar year 2100 lie in 2101', () => {
  const lastDay = { year: 2101, month: 1, day: 28, hour: 12, minute: 0 }
  expect(engines.meihua({ ...lastDay, mode: 'time' })).toMatchObject({ moving: expect.any(Number) })
  expect(() => engines.meihua({ ...lastDay, year: 2102 })).toThrow(/^参数/)
})

test.each(Object.keys(sampleBodies))(
  '%s answers a whole chart for any moment, and always the same',
  (tool) => {
    for (const moment of moments) {
      const body = sampleBodies[tool](moment) as Record<string, unknown>
      const chart = JSON.stringify(engines[tool](body))
      expect(chart).not.toMatch(/undefined|NaN|null/)
      expect(JSON.stringify(engines[tool](structuredClone(body)))).toBe(chart)
    }
  },
)
