import type { MerchantOrder } from '@/business/merchant/orders/order'
import { parseAfterSaleLogistics } from '@/orders/afterSales/afterSale'

export interface MerchantAfterSale {
  id: string
  orderId?: string
  /** In any letter case: read it through `normalizeAfterSaleType`. */
  type: string
  status: string
  /** Yuan; without it, the order's. */
  amount?: number | null
  reason?: string
  /** As a rule a JSON text. */
  logistics?: string
  createdAt: string
  order?: Partial<MerchantOrder>
}

export const shortestReturnAddress = 8

const shortTypes: Partial<Record<string, string>> = { refund: 'refund_only', return: 'refund_with_return' }

export function normalizeAfterSaleType({ type }: Pick<MerchantAfterSale, 'type'>): string {
  const word = (type ?? '').trim().toLowerCase()
  return shortTypes[word] ?? word
}

export const isReturn = (sale: MerchantAfterSale) => normalizeAfterSaleType(sale) === 'refund_with_return'
export const isRefundOnly = (sale: MerchantAfterSale) => normalizeAfterSaleType(sale) === 'refund_only'
export const isRefund = (sale: MerchantAfterSale) => isRefundOnly(sale) || isReturn(sale)
export const isUndecided = ({ status }: MerchantAfterSale) => status === 'PENDING' || status === 'PROCESSING'
export const refundOf = ({ amount, order }: MerchantAfterSale) => amount ?? order?.amount

const approveLabels: Partial<Record<string, string>> = {
  refund_only: '同意并退款',
  refund_with_return: '同意退货',
  exchange: '同意换货',
}

export const nameApproval = (sale: MerchantAfterSale) =>
  approveLabels[normalizeAfterSaleType(sale)] ?? '同意申请'

export const afterSaleTypeLabels: Partial<Record<string, string>> = {
  refund_only: '仅退款',
  refund_with_return: '退货退款',
  exchange: '换货',
  not_received: '未收到商品',
  not_as_described: '描述不符',
  quality_issue: '质量问题',
  other: '其他售后',
}

/** Where the goods go, how they travel and how they were found, in one line. */
export function summarizeAfterSaleLogistics(logistics?: string): string {
  const { legacyText, returnAddress, company, logisticsNo, inspection, remark } =
    parseAfterSaleLogistics(logistics)
  const pieces = [
    legacyText,
    returnAddress && `退货地址：${returnAddress}`,
    logisticsNo && `退货运单：${company ?? ''} ${logisticsNo}`,
    inspection && `验收：${inspection === 'ACCEPTED' ? '合格' : '不合格'}`,
    remark,
  ]
  return pieces.filter(Boolean).join(' · ')
}
