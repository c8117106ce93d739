import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { deleteJson, getJson, getJsonSilent, postJson, putJson } from '@/core/server/requestClient'
import { sendOnce } from '@/payments/sendOnce'
import { type CartItem, type RawCartLine, toCartItem } from './cart'

const toCart = (answer: unknown) => ({ items: listIn<RawCartLine>(answer, 'items').map(toCartItem) })

export const cartApi = {
  /** Tapped again after a lost answer, also after a reload, the pieces are put there once. */
  addToCart: async (productId: string, quantity = 1, skuId?: string) =>
    toCart(
      await sendOnce(`cart:${productId}:${skuId ?? ''}:${quantity}`, (requestId) =>
        postJson('/shop/cart', { productId, skuId, quantity, requestId }),
      ),
    ),

  updateCartItem: async (lineId: string, quantity: number) =>
    toCart(await putJson(path`/shop/cart/${lineId}`, { quantity })),

  removeCartItem: async (lineId: string) => toCart(await deleteJson(path`/shop/cart/${lineId}`)),

  clearCart: async () => void (await deleteJson('/shop/cart')),

  async getSkuCart(quiet = false): Promise<CartItem[]> {
    return toCart(await (quiet ? getJsonSilent : getJson)('/shop/cart')).items
  },

  getCart: async (quiet = false) => ({ items: await cartApi.getSkuCart(quiet) }),
}
