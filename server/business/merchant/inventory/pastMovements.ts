import { newestFirst } from '@server/base/records'
import type { CatalogueProduct } from '@server/catalogue/products'
import { orders } from '@server/orders/orders'
import { findStock, type Movement, movements } from '@server/orders/stock'
import { arrivalCause, purchases } from './purchases'

type Event = Omit<Movement, 'productId' | 'beforeStock' | 'afterStock'>

function listPastSales(productId: string, booked: Movement[]): Event[] {
  const isBooked = (orderId: string, isOut: boolean) =>
    booked.some((one) => one.orderId === orderId && one.quantity < 0 === isOut)
  return orders.records
    .filter(({ id, type, targetId }) => type === 'PRODUCT' && targetId === productId && !isBooked(id, true))
    .filter(({ id, status }) => !['CANCELLED', 'REFUNDED'].includes(status) || isBooked(id, false))
    .map(({ id, skuId, quantity, createdAt }) => ({
      id,
      type: 'SALE_OUT',
      skuId,
      quantity: -quantity,
      createdAt,
    }))
}

const listPastArrivals = (productId: string): Event[] =>
  purchases.records.flatMap(({ items, receipts }) =>
    receipts.flatMap(({ isPast, receivedAt: createdAt, items: [{ itemId: id, quantity }] }) => {
      const line = items.find((one) => one.id === id && one.productId === productId)
      return isPast && line ? { ...arrivalCause, id, skuId: line.skuId, quantity, createdAt } : []
    }),
  )

/** The ledger of a product, the newest first. The orders and arrivals that the server starts with are counted back from its first line. */
export function listMovementsOf(product: CatalogueProduct): Movement[] {
  const booked = movements.records.filter(({ productId }) => productId === product.id)
  const earliest = new Map(booked.toReversed().map(({ skuId, beforeStock }) => [skuId, beforeStock]))
  const past = [...listPastSales(product.id, booked), ...listPastArrivals(product.id)]
    .sort(newestFirst)
    .map((event) => {
      const afterStock =
        earliest.get(event.skuId) ?? (findStock(product.id, event.skuId).sku ?? product).stock
      const beforeStock = afterStock - event.quantity
      earliest.set(event.skuId, beforeStock)
      return { ...event, productId: product.id, beforeStock, afterStock }
    })
  return [...booked.toReversed(), ...past]
}
