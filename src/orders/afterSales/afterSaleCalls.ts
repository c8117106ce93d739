import type { PagedResult } from '@/core/server/apiAnswer'
import { path } from '@/core/server/path'
import { getJsonPage, getRecord, postJson, putJson } from '@/core/server/requestClient'
import type { RawAfterSale } from './afterSale'
import { mostEvidence } from './reasonText'

// Refunds, exchanges and disputes are one kind of record to the server, and share these calls.

export async function readAfterSales<Item>(
  page: number,
  toItem: (raw: RawAfterSale) => Item,
): Promise<PagedResult<Item>> {
  const answer = await getJsonPage<RawAfterSale>(path`/shop/after-sales?page=${page}&pageSize=20`)
  return { ...answer, items: answer.items.map(toItem) }
}

export const readAfterSale = (id: string) => getRecord<RawAfterSale>(path`/shop/after-sales/${id}`)

interface Request {
  type: string
  reason: string
  amount?: number
  images?: string[]
}

export async function fileAfterSale(orderId: string, { images, ...request }: Request): Promise<RawAfterSale> {
  if (!orderId) throw new Error('缺少订单信息')
  const body = { ...request, images: images?.length ? images.slice(0, mostEvidence) : undefined }
  return Object(await postJson(path`/shop/orders/${orderId}/after-sale`, body))
}

export async function withdrawAfterSale(id: string): Promise<true> {
  await putJson(path`/shop/after-sales/${id}/cancel`, {})
  return true
}
