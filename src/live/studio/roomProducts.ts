import { formatYuan } from '@/core/format'

export const mostRoomProducts = 5

/** 20 and 12.50. */
export const formatProductPrice = (price: number): string =>
  Number.isInteger(price) ? String(price) : formatYuan(price)
