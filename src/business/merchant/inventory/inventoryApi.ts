import { listOfShop } from '@/business/merchant/office/shopApi'
import { path } from '@/core/server/path'
import { getJson, getRecord, postJson, putJson } from '@/core/server/requestClient'
import { toList } from '@/core/server/sent'
import { isUnsettled, sendOnce } from '@/payments/sendOnce'
import type { Batch, PurchaseDraft, PurchaseOrder, PurchaseReceipt, Supplier } from './purchase'
import { type StockItem, type StockLine, type StockMovement, toInventoryOverview, toStockItem } from './stock'

async function listFirstPage<Item>(name: string, filter: object = {}): Promise<Item[]> {
  return toList((await listOfShop<Item>(name, { pageSize: 100, ...filter })).items)
}

const makeInventoryRequestId = () =>
  `${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 10).padEnd(8, '0')}`

/**
 * The same entries leave under the same id until the server has answered, so that a retry books nothing twice. Resolves
 * whether they had been sent before.
 */
async function book(address: string, body: object): Promise<boolean> {
  const wish = `${address}:${JSON.stringify(body)}`
  const isRepeated = isUnsettled(wish)
  await sendOnce(wish, (requestId) => postJson(address, { requestId, ...body }), makeInventoryRequestId)
  return isRepeated
}

export const nameLine = ({ productId, skuId }: StockLine): StockLine => ({
  productId,
  skuId: skuId || undefined,
})

export const getInventoryOverview = async () =>
  toInventoryOverview(await getRecord('/merchant-backend/inventory/overview'))

export async function listInventoryStocks(filter: {
  keyword: string
  lowStock: boolean
}): Promise<StockItem[]> {
  const items = await listFirstPage<StockItem>('inventory/stocks', {
    keyword: filter.keyword,
    lowStock: filter.lowStock || undefined,
  })
  return items.map((item) =>
    toStockItem({ ...item, physicalOnHandStock: item.physicalOnHandStock ?? item.stock }),
  )
}

export const listStockMovements = (filter?: { pageSize: number; productId: string }) =>
  listFirstPage<StockMovement>('inventory/movements', filter)

export const postAdjustment = (
  line: StockLine,
  change: { mode: 'SET' | 'DECREASE'; quantity: number; reason: string },
) => book('/merchant-backend/inventory/adjustments', { ...nameLine(line), ...change })

export const putThreshold = (line: StockLine, lowStockThreshold: number) =>
  putJson('/merchant-backend/inventory/alerts', { ...nameLine(line), lowStockThreshold })

export const listSuppliers = () => listFirstPage<Supplier>('suppliers', { status: 'ACTIVE' })

export const listPurchaseOrders = () => listFirstPage<PurchaseOrder>('purchase-orders')

export const postPurchaseDraft = (draft: PurchaseDraft) => book('/merchant-backend/purchase-orders', draft)

export const movePurchaseOrder = (id: string, step: 'submit' | 'cancel') =>
  postJson(path`/merchant-backend/purchase-orders/${id}/${step}`, {})

export const postBatch = (id: string, batch: Batch) =>
  book(path`/merchant-backend/purchase-orders/${id}/receive`, batch)

export const listReceipts = async (id: string) =>
  toList(await getJson<PurchaseReceipt[]>(path`/merchant-backend/purchase-orders/${id}/receipts`))
