import { postJson } from '@/core/server/requestClient'
import { readOrder } from '@/orders/orderApi'
import type { RawOrder } from '@/orders/serverOrder'

/** An order of which it is certain which it is and what it costs. */
export type HuifuOrder = RawOrder & { id: string; amount: number; status: string }

const huifuPayTypes = { wechat: 'WECHAT_H5', alipay: 'ALIPAY', unionpay: 'UNIONPAY' }

export const huifuApi = {
  /** Rejects an answer that is not about this order. */
  async readOrder(orderId: string, current: boolean): Promise<HuifuOrder> {
    const order = await readOrder(orderId, current)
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
