import { readMoney, roundPrice } from '@/core/format'

/** In yuan; undefined where there is no bound. */
export interface PriceRange {
  priceMin?: number
  priceMax?: number
}

/** Reads the two fields of the price filter. Throws, with the text to show, when they make no range. */
export function readPriceRange(low: string, high: string): PriceRange {
  const [priceMin, priceMax] = [low, high].map((field) => {
    if (!field.trim()) return undefined
    const price = readMoney(field)
    if (roundPrice(price) !== price) throw new Error('请输入有效价格（最多两位小数）')
    return price
  })
  if (priceMin! > priceMax!) throw new Error('最低价不能高于最高价')
  return { priceMin, priceMax }
}
