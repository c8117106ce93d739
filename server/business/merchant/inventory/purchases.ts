import { merchantId } from '@server/base/accounts'
import { daysAgo, keep } from '@server/base/records'
import type { BatchLine, PurchaseOrder, Supplier } from '@/business/merchant/inventory/purchase'

export interface Receipt {
  receivedAt: string
  warehouseName?: string
  remark?: string
  items: BatchLine[]
  /** From before the server started, so the ledger has no line of it. */
  isPast?: true
}

export interface Purchase
  extends Pick<
    PurchaseOrder,
    'id' | 'supplierName' | 'status' | 'expectedAt' | 'contactName' | 'contactPhone' | 'remark'
  > {
  shopId: string
  items: { id: string; productId: string; skuId: string; quantity: number; unitCost: number }[]
  receipts: Receipt[]
  createdAt: string
}

type SupplierRecord = Omit<Supplier, 'purchaseCount' | 'status'> & { shopId: string }

const [paperMill, brushShop, inkWorks]: SupplierRecord[] = [
  {
    id: 'supplier-1',
    shopId: merchantId,
    name: '泾县小岭曹氏纸坊',
    contactName: '曹师傅',
    contactPhone: '0563-5550128',
    leadTimeDays: 7,
  },
  {
    id: 'supplier-2',
    shopId: merchantId,
    name: '溪口张记笔庄',
    contactName: '张素云',
    contactPhone: '0563-5550366',
    leadTimeDays: 5,
  },
  {
    id: 'supplier-3',
    shopId: merchantId,
    name: '绩溪上庄描金坊',
    contactName: '汪立本',
    contactPhone: '0563-5550917',
    leadTimeDays: 20,
  },
]

export const suppliers = keep(() => [paperMill, brushShop, inkWorks])

function makePurchase(
  number: number,
  supplier: SupplierRecord,
  days: number,
  skuId: string,
  quantity: number,
  unitCost: number,
  given: Partial<Purchase>,
): Purchase {
  const { name: supplierName, contactName, contactPhone, leadTimeDays = 0 } = supplier
  return {
    id: String(number),
    shopId: merchantId,
    supplierName,
    contactName,
    contactPhone,
    status: 'DRAFT',
    items: [{ id: `${number}-1`, productId: skuId.split('-')[0], skuId, quantity, unitCost }],
    receipts: [],
    createdAt: daysAgo(days),
    expectedAt: daysAgo(days - leadTimeDays),
    ...given,
  }
}

const arrived = (days: number, line: BatchLine, remark?: string): Receipt[] => [
  { receivedAt: daysAgo(days), warehouseName: '屯溪老街后库', remark, items: [line], isPast: true },
]

/** The newest first. */
export const purchases = keep(() => [
  makePurchase(4, inkWorks, 0.8, '5001-3', 20, 265, { remark: '描金用真金，年前交齐。' }),
  makePurchase(3, paperMill, 2.1, '5004-3', 120, 102, {
    status: 'ORDERED',
    remark: '半熟已断货，请优先赶这一批。',
  }),
  makePurchase(2, paperMill, 9.1, '5004-2', 200, 110, {
    status: 'PARTIALLY_RECEIVED',
    remark: '分两批发，外包防潮膜。',
    receipts: arrived(
      3.2,
      { itemId: '2-1', quantity: 114, rejectedQuantity: 6, rejectionReason: '途中受潮，纸边起皱' },
      '余下八十刀随下一车。',
    ),
  }),
  makePurchase(1, brushShop, 38.5, '5002-1', 150, 46, {
    status: 'RECEIVED',
    receipts: arrived(33.4, { itemId: '1-1', quantity: 150, rejectedQuantity: 0 }),
  }),
])

export function countArrived({ receipts }: Purchase, lineId: string) {
  const lines = receipts.flatMap(({ items }) => items).filter(({ itemId }) => itemId === lineId)
  const sum = (field: 'quantity' | 'rejectedQuantity') =>
    lines.reduce((total, line) => total + line[field], 0)
  return { receivedQuantity: sum('quantity'), rejectedQuantity: sum('rejectedQuantity') }
}

export function countAwaited(purchase: Purchase, lines = purchase.items): number {
  return lines.reduce((sum, { id, quantity }) => {
    const { receivedQuantity, rejectedQuantity } = countArrived(purchase, id)
    return sum + quantity - receivedQuantity - rejectedQuantity
  }, 0)
}

export const listPurchases = (shopId: string) =>
  purchases.records.filter((purchase) => purchase.shopId === shopId)

export const arrivalCause = { type: 'PURCHASE_IN', reason: '到货验收合格' }
