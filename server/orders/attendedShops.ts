import { keep } from '@server/base/records'
import type { Order } from './order'
import { findShopOf } from './orders'

/** The shops whose back office somebody has opened. The stand-in ships and answers only for the others. */
export const attendedShops = keep(() => new Set<string>())

export const isAttended = (order: Order) => attendedShops.records.has(findShopOf(order) ?? '')
