import { path } from '@/core/server/path'
import { putJson } from '@/core/server/requestClient'
import { addressApi } from '@/orders/addresses/addressApi'
import { type AfterSaleType, toAfterSale, toAfterSaleSummary } from '@/orders/afterSales/afterSale'
import {
  fileAfterSale,
  readAfterSale,
  readAfterSales,
  withdrawAfterSale,
} from '@/orders/afterSales/afterSaleCalls'
import { joinReason } from '@/orders/afterSales/reasonText'
import type { OrderItem } from './order'
import { orderApi } from './orderApi'

export interface AfterSaleApplyContext {
  orderId: string
  orderNo: string
  /** What was paid. */
  maxAmount: number
  product: OrderItem
}

export interface AfterSaleInput {
  orderId: string
  type: AfterSaleType
  reason: string
  description: string
  amount: number
  images: string[]
}

/** What follows a purchase: where it is sent, and what becomes of it when something is wrong with it. */
export const afterSaleApi = {
  ...addressApi,

  afterSalesPage: (page = 1) => readAfterSales(page, toAfterSaleSummary),

  afterSaleDetail: async (id: string) => toAfterSale(await readAfterSale(id)),

  async afterSaleApplyContext(orderId: string): Promise<AfterSaleApplyContext> {
    const { orderNo, payAmount, products } = await orderApi.detail(orderId)
    return { orderId, orderNo, maxAmount: payAmount, product: products[0] }
  },

  /** For refunds; exchanges and disputes have calls of their own. */
  async submitAfterSale({ orderId, type, reason, description, amount, images }: AfterSaleInput) {
    const { id } = await fileAfterSale(orderId, {
      type: type === 'refund_with_return' ? type : 'refund_only',
      reason: joinReason([reason, description]) || '用户申请售后',
      amount,
      images,
    })
    return { success: true, id }
  },

  cancelAfterSale: withdrawAfterSale,

  async submitReturnLogistics(id: string, company: string, logisticsNo: string): Promise<true> {
    await putJson(path`/shop/after-sales/${id}/return-logistics`, { company, logisticsNo })
    return true
  },
}
