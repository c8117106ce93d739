import { expect, test } from 'vitest'
import { readPriceRange } from './priceRange'

test.each([
  ['10.5', '', { priceMin: 10.5 }],
  [' 50 ', '50', { priceMin: 50, priceMax: 50 }],
  ['', '', {}],
  ['10.555', '', '请输入有效价格（最多两位小数）'],
  ['', '-1', '请输入有效价格（最多两位小数）'],
  ['50', '20', '最低价不能高于最高价'],
])('prices from %j to %j', (low, high, expected) => {
  if (typeof expected === 'string') expect(() => readPriceRange(low, high)).toThrow(expected)
  else expect(readPriceRange(low, high)).toEqual(expected)
})
