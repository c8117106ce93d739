import { path } from '@/core/server/path'
import { postJson } from '@/core/server/requestClient'
import { getStoredReferrer } from '@/core/session/referral'
import { payMethods } from '@/orders/payMethods'

export interface PurchaseRequest {
  /** "COURSE", "CIRCLE", or the type of a shop order such as "PRODUCT". */
  type: string
  targetId: string
  /** The number of items, not money. */
  amount: number
  skuId?: string
  channel?: 'wechat' | 'alipay'
  /** Repeated after a failure, it finds the order that may have been made. */
  clientRequestId?: string
}

export interface PurchaseOrder {
  id: string
  orderNo?: string
  /** Yuan. */
  amount?: number | string
}

type Answer = Partial<PurchaseOrder> & { orderId?: string; priceYuan?: number }

/** Orders a single item. The order waits, unpaid, until somebody pays it or cancels it. */
export async function createPurchaseOrder(request: PurchaseRequest): Promise<PurchaseOrder> {
  const { type, targetId, channel = 'wechat' } = request
  if (type === 'CIRCLE') {
    const address = path`/circles/${targetId}/join/prepare`
    const answer: Answer = Object(await postJson(address, { payMethod: payMethods[channel].code }))
    return { ...answer, id: answer.id ?? answer.orderId ?? '', amount: answer.amount ?? answer.priceYuan }
  }
  if (type === 'COURSE') {
    const body = { tempReferrerId: getStoredReferrer() }
    const answer: Answer = Object(await postJson(path`/courses/${targetId}/purchase`, body))
    return { ...answer, id: answer.id ?? answer.orderId ?? '' }
  }
  return postJson<PurchaseOrder>('/shop/orders', { ...request, tempReferrerId: getStoredReferrer() })
}
