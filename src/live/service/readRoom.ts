import { path } from '@/core/server/path'
import { getRecord } from '@/core/server/requestClient'
import { type Sent, toId, toList, toNumber } from '@/core/server/sent'
import type { LiveRoom } from './liveRoom'

/** Goods of a room, or of the shop for a host to choose from. */
export interface RoomProductItem {
  id: string
  name: string
  cover: string
  price: number
  stock: number
  sold: number
}

export type SentProduct = Sent<{
  id: string
  title: string
  images: string[]
  cover: string
  price: number
  effectivePrice: number
  originalPrice: number
  stock: number
  salesCount: number
  skus: unknown[]
}>

export const toRoomProduct = (sent: SentProduct): RoomProductItem => ({
  id: toId(sent.id),
  name: sent.title || '商品',
  cover: toList(sent.images)[0] || sent.cover || '',
  price: toNumber(sent.effectivePrice ?? sent.price),
  stock: toNumber(sent.stock),
  sold: toNumber(sent.salesCount),
})

export const readRoom = (roomId: string) => getRecord<LiveRoom>(path`/live/rooms/${roomId}`)

/** The first goods of a room as the shop has them, in the room's order; what the shop does not answer is left out. */
export async function readProductsOf(room: LiveRoom, most: number): Promise<SentProduct[]> {
  const lookUp = async (id: string) => ({ ...(await getRecord<SentProduct>(path`/shop/products/${id}`)), id })
  const answers = await Promise.allSettled(
    toList(room.products)
      .slice(0, most)
      .flatMap(({ productId }) => (productId ? lookUp(productId) : [])),
  )
  return answers.flatMap((answer) => (answer.status === 'fulfilled' ? answer.value : []))
}
