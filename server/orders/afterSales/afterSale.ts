export const disputeTypes = ['not_received', 'not_as_described', 'quality_issue', 'other'] as const
export const afterSaleTypes = ['refund_only', 'refund_with_return', 'exchange', ...disputeTypes] as const

/**
 * A buyer's request about one order. From PENDING it is REJECTED, CANCELLED, or goes on by its type:
 *
 *     refund_only          PROCESSING → COMPLETED
 *     refund_with_return   APPROVED → (waybill, inspection) → PROCESSING → COMPLETED, or REJECTED
 *     exchange, disputes   APPROVED → COMPLETED
 *
 * The money moves when it becomes PROCESSING; COMPLETED is the channel's word that it has arrived.
 */
export interface AfterSale {
  id: string
  orderId: string
  userId: string
  type: (typeof afterSaleTypes)[number]
  status: 'PENDING' | 'APPROVED' | 'PROCESSING' | 'COMPLETED' | 'REJECTED' | 'CANCELLED'
  reason: string
  images: string[]
  /** Of an exchange: what is set aside for it. Empty for goods of one kind. */
  replacementSkuId?: string
  /** What the shop has answered, and how the goods go back. */
  note: {
    returnAddress?: string
    company?: string
    logisticsNo?: string
    inspection?: 'ACCEPTED' | 'REJECTED'
    remark?: string
  }
  createdAt: string
  updatedAt: string
}

export const isOpen = ({ status }: AfterSale) => ['PENDING', 'APPROVED', 'PROCESSING'].includes(status)

export const isDispute = ({ type }: Pick<AfterSale, 'type'>) => disputeTypes.some((one) => one === type)

export const isRefund = ({ type }: Pick<AfterSale, 'type'>) =>
  type === 'refund_only' || type === 'refund_with_return'
