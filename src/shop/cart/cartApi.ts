import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { deleteJson, getJson, getJsonSilent, postJson, putJson } from '@/core/server/requestClient'
import { type CartItem, type RawCartLine, toCartItem } from './cart'

const toCart = (answer: unknown) => ({ items: listIn<RawCartLine>(answer, 'items').map(toCartItem) })

export const cartApi = {
  addToCart: async (productId: string, quantity = 1, skuId?: string) =>
    toCart(await postJson('/shop/cart', { productId, skuId, quantity })),

  updateCartItem: async (lineId: string, quantity: number) =>
    toCart(await putJson(path`/shop/cart/${lineId}`, { quantity })),

  removeCartItem: async (lineId: string) => toCart(await deleteJson(path`/shop/cart/${lineId}`)),

  clearCart: async () => void (await deleteJson('/shop/cart')),

  async getSkuCart(quiet = false): Promise<CartItem[]> {
    return toCart(await (quiet ? getJsonSilent : getJson)('/shop/cart')).items
  },

  getCart: async (quiet = false) => ({ items: await cartApi.getSkuCart(quiet) }),
}
