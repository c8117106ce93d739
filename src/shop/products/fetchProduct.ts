import { path } from '@/core/server/path'
import { getRecord } from '@/core/server/requestClient'
import type { RawProduct } from './products'

/** A product as the shop has it now. Other areas name the part of it that they read. */
export const fetchProduct = <Sent extends object = RawProduct>(productId: string | number) =>
  getRecord<Sent>(path`/shop/products/${productId}`)
