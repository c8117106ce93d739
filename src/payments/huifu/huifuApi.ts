import { path } from '@/core/server/path'
import { getJson, postJson } from '@/core/server/requestClient'

/** The order as far as this payment needs it; everything may be missing in the answer. */
export interface HuifuOrder {
  id: string
  amount: number
  status: string
  payMethod?: string
  payTransactionId?: string
  type?: string
  targetId?: string
}

const huifuPayTypes = { wechat: 'WECHAT_H5', alipay: 'ALIPAY', unionpay: 'UNIONPAY' }

export const huifuApi = {
  /** The current state has the server ask the payment channel first. Rejects an answer that is not about this order. */
  async readOrder(orderId: string, current: boolean): Promise<HuifuOrder> {
    const address = path`/shop/orders/${orderId}` + (current ? '/current' : '')
    const order = Object(await getJson(address)) as Partial<HuifuOrder>
    const amount = Number(order.amount ?? Number.NaN)
    if (order.id !== orderId || !Number.isFinite(amount) || amount < 0) throw new Error('订单信息无效')
    return { ...order, id: orderId, amount, status: order.status ?? '' }
  },

  requestHuifuPay: (orderId: string, channel: keyof typeof huifuPayTypes) =>
    postJson<{ outTradeNo?: string; qrCode?: string }>('/huifu/pay', {
      orderId,
      payType: huifuPayTypes[channel],
    }),

  /** Has the server ask the channel about this payment. */
  async query(outTradeNo: string): Promise<void> {
    await postJson('/huifu/query', { outTradeNo })
  },
}
