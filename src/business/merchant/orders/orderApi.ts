import { listOfShop, type Paging } from '@/business/merchant/office/shopApi'
import { path } from '@/core/server/path'
import { getRecord, postForResult, putJson } from '@/core/server/requestClient'
import type { MerchantOrder } from './order'
import type { BatchShipResult, MerchantShipment, Waybill } from './shipment'

interface OrderFilter extends Paging {
  status?: string
  customerId?: string
  startDate?: string
  /** The first moment that is left out. */
  endDate?: string
}

export const listMerchantOrders = (filter: OrderFilter = {}) => listOfShop<MerchantOrder>('orders', filter)

export const getMerchantOrder = (id: string) => getRecord<MerchantOrder>(path`/merchant-backend/orders/${id}`)

export const getShipment = (id: string) =>
  getRecord<MerchantShipment>(path`/merchant-backend/orders/${id}/shipment`)

export const shipOrder = (id: string, waybill: Waybill) =>
  putJson(path`/merchant-backend/orders/${id}/ship`, waybill)

export const correctWaybill = (id: string, waybill: Waybill) =>
  putJson(path`/merchant-backend/orders/${id}/shipment`, waybill)

export const shipBatch = (items: (Waybill & { orderId: string })[]) =>
  postForResult<BatchShipResult>('/merchant-backend/orders/batch-ship', { items })
