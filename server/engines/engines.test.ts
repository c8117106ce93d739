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
