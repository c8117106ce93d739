import { isRefusal } from '@/core/server/apiAnswer'
import type { Address } from '@/orders/addresses/address'
import { addressApi } from '@/orders/addresses/addressApi'
import { fileAfterSale } from '@/orders/afterSales/afterSaleCalls'
import { readOrder } from '@/orders/orderApi'
import { countPieces, pricePerPiece } from '@/orders/serverOrder'
import { fetchProduct } from '@/shop/products/fetchProduct'
import { toSkus } from '@/shop/products/products'

/** What the exchange of one order's goods can be asked for with. */
export interface ExchangeContext {
  reasons: readonly { value: string; label: string }[]
  addresses: Address[]
  products: {
    id: string
    name: string
    cover: string
    skuId: string
    skuName: string
    price: number
    quantity: number
    skus: { id: string; name: string; price: number }[]
  }[]
}

export const exchangeReasons = [
  { value: 'quality', label: '质量问题' },
  { value: 'size', label: '尺寸不符' },
  { value: 'wrong', label: '发错货' },
  { value: 'dislike', label: '不喜欢/不想要' },
  { value: 'other', label: '其他原因' },
] as const

/** A clear no means that there is nothing of the kind; a server that is out of reach does not. */
function passRefusal(error: unknown): undefined {
  if (!isRefusal(error)) throw error
}

export const exchangeApi = {
  async getExchange(orderId: string): Promise<ExchangeContext> {
    const [order, addresses = []] = await Promise.all([
      orderId ? readOrder(orderId).catch(passRefusal) : undefined,
      addressApi.addresses().catch(passRefusal),
    ])
    const { product, sku, skuId, targetId } = order ?? {}
    const onSale = product?.id ? await fetchProduct(product.id).catch(passRefusal) : undefined
    const line = order &&
      product && {
        id: product.id ?? targetId ?? '',
        name: product.title || '商品',
        cover: product.cover ?? '',
        skuId: skuId ?? '',
        skuName: sku?.skuName ?? '',
        price: pricePerPiece(order),
        quantity: countPieces(order),
        skus: toSkus(onSale?.skus).map(({ id, name, price }) => ({ id, name, price })),
      }
    return {
      reasons: exchangeReasons,
      addresses,
      products: line ? [line] : [],
    }
  },

  async submitExchange(orderId: string, reason: string, images: string[] = []): Promise<true> {
    await fileAfterSale(orderId, { type: 'exchange', reason, images })
    return true
  },
}
