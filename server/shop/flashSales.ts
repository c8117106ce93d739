import { Refusal } from '@server/base/answers'
import { keep } from '@server/base/records'
import type { Order } from '@server/orders/order'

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
      { productId: '5011', flashPrice: 66, stock: 30, sold: 30 },
    ],
  },
])

export const listActiveFlashSales = () =>
  flashSales.records.filter(({ startTime, endTime }) => {
    const now = new Date().toISOString()
    return startTime <= now && now < endTime
  })

/** While the sale runs and its pieces last; undefined at any other time. */
function findOffer(productId: string) {
  for (const { id, items } of listActiveFlashSales()) {
    const item = items.find((one) => one.productId === productId && one.sold < one.stock)
    if (item) return { saleId: id, item }
  }
}

export const findFlashPrice = (productId: string): number | undefined => findOffer(productId)?.item.flashPrice

/** One order has one price, so it cannot take more pieces than the sale has left. */
export function needFlashPieces(productId: string, quantity: number): void {
  const item = findOffer(productId)?.item
  if (item && item.sold + quantity > item.stock) throw new Refusal(`秒杀仅剩 ${item.stock - item.sold} 件`)
}

/** Counts an order that has just been made at the flash price. */
export function takeFlashPieces(order: Order): void {
  const offer = findOffer(order.targetId)
  if (!offer) return
  offer.item.sold += order.quantity
  order.flashSaleId = offer.saleId
}

export function returnFlashPieces({ flashSaleId, targetId, quantity }: Order): void {
  const sale = flashSales.records.find(({ id }) => id === flashSaleId)
  const item = sale?.items.find(({ productId }) => productId === targetId)
  if (item) item.sold -= quantity
}
