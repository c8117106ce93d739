import type { PagedResult } from '@/core/server/apiAnswer'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getJsonPage, getRecord, postJson, putJson } from '@/core/server/requestClient'
import { sendOrFind } from '@/core/server/sendOrFind'
import type { RawAfterSale } from './afterSale'
import { mostEvidence, splitEvidenceImages } from './reasonText'

// Refunds, exchanges and disputes are one kind of record to the server, and share these calls.

export async function readAfterSales<Item>(
  page: number,
  toItem: (raw: RawAfterSale) => Item,
): Promise<PagedResult<Item>> {
  const answer = await getJsonPage<RawAfterSale>(path`/shop/after-sales?page=${page}&pageSize=20`)
  return { ...answer, items: answer.items.map(toItem) }
}

/** All that was ever asked for this order, the newest first. */
export const readAfterSalesOf = async (orderId: string) =>
  listIn<RawAfterSale>(await getJson(path`/shop/after-sales?page=1&pageSize=100&orderId=${orderId}`), 'items')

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
  const isThis = ({ type, status, reason }: RawAfterSale) =>
    type === request.type && status === 'PENDING' && splitEvidenceImages(reason).reason === request.reason
  return sendOrFind(
    { afterSale: orderId, ...body },
    async () => Object(await postJson(path`/shop/orders/${orderId}/after-sale`, body)),
    async () => (await readAfterSalesOf(orderId)).find(isThis),
  )
}

export async function withdrawAfterSale(id: string): Promise<true> {
  await putJson(path`/shop/after-sales/${id}/cancel`, {})
  return true
}
