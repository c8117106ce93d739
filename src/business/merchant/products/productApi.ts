import { listOfShop, type Paging } from '@/business/merchant/office/shopApi'
import { path } from '@/core/server/path'
import { deleteJson, getRecord, postForResult, postJson, putJson } from '@/core/server/requestClient'
import { type Sent, toId, toList, toNumber } from '@/core/server/sent'
import type { MerchantProduct, MerchantSku, ProductPayload } from './product'

type SentProduct = Sent<MerchantProduct>

const toFigure = (value: unknown) => (value == null ? undefined : toNumber(value))

const toProduct = (sent: SentProduct): MerchantProduct => ({
  id: toId(sent.id),
  title: sent.title ?? '',
  intro: sent.intro ?? '',
  detail: sent.detail ?? '',
  images: toList(sent.images),
  categoryId: sent.categoryId ?? '',
  tags: toList(sent.tags),
  status: sent.status ?? '',
  price: toFigure(sent.price),
  originalPrice: toFigure(sent.originalPrice),
  stock: toFigure(sent.stock),
  salesCount: toNumber(sent.salesCount),
  skus: toList(sent.skus),
})

const addressOf = (id: string) => path`/merchant-backend/products/${id}`

export async function listMerchantProducts(filter: Paging & { status?: string } = {}) {
  const { items, total } = await listOfShop<SentProduct>('products', filter)
  return { items: toList(items).map(toProduct), total }
}

export const getMerchantProduct = async (id: string) => toProduct(await getRecord<SentProduct>(addressOf(id)))

/** Resolves its id. Sent again under the same `requestId`, it is the same product. */
export const createProduct = async (payload: ProductPayload, requestId: string) =>
  toId((await postForResult<SentProduct>('/merchant-backend/products', { ...payload, requestId })).id)

export const updateProduct = (id: string, payload: ProductPayload) => putJson(addressOf(id), payload)

export const deleteProduct = (id: string) => deleteJson(addressOf(id))

export const unlistProduct = (id: string) => postJson(`${addressOf(id)}/unlist`, {})

/** What was never approved goes into review first. */
export async function listProduct(id: string) {
  const listed = await postJson<SentProduct | null>(`${addressOf(id)}/list`, {})
  return { isInReview: listed?.status === 'PENDING' }
}

export const createProductSku = (productId: string, sku: Omit<MerchantSku, 'id'>) =>
  postJson<MerchantSku>(`${addressOf(productId)}/skus`, sku)

export const deleteProductSku = (id: string) => deleteJson(path`/merchant-backend/skus/${id}`)
