import { keep } from '@server/base/records'

const hour = 3_600_000

/** Now and then some goods cost less for a few hours. */
export const flashSales = keep(() => [
  {
    id: '1201',
    name: '冬夜书桌专场',
    startTime: new Date(Date.now() - hour).toISOString(),
    endTime: new Date(Date.now() + 5 * hour).toISOString(),
    items: [
      { productId: '5007', flashPrice: 99, stock: 40, sold: 27 },
      { productId: '5010', flashPrice: 39.9, stock: 120, sold: 96 },
      { productId: '5012', flashPrice: 108, stock: 20, sold: 5 },
    ],
  },
])

export const listActiveFlashSales = () =>
  flashSales.records.filter(({ startTime, endTime }) => {
    const now = new Date().toISOString()
    return startTime <= now && now < endTime
  })

/** Undefined at any other time. */
export const findFlashPrice = (productId: string): number | undefined =>
  listActiveFlashSales()
    .flatMap(({ items }) => items)
    .find((item) => item.productId === productId)?.flashPrice
