import { expect, test } from 'vitest'
import { formatClientBirth } from './baziRecords'

test.each([
  ['1990-5-3 8:05|北京', '1990-05-03 08:05'],
  ['1990-05-03', '1990-05-03'],
  ['1990-5-3T0', '1990-05-03 00:00'],
  ['May 3, 1990 08:05', '1990-05-03 08:05'],
  ['未知 12|1990-5-3', ''],
  [null, ''],
])('the birth %s is shown as "%s"', (text, shown) => {
  expect(formatClientBirth(text)).toBe(shown)
})
