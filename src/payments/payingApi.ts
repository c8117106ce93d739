import { path } from '@/core/server/path'
import { getJson, postJson } from '@/core/server/requestClient'

export interface RechargeStatus {
  /** "PAID", "FAILED", "REFUNDED"; anything else is waited for. */
  status?: string
  amountRmb?: number
}

const circleSteps: Partial<Record<string, string>> = { CIRCLE_JOIN: 'join', CIRCLE_RENEW: 'renew' }

export const payingApi = {
  fetchRechargeStatus: (orderNo: string) =>
    getJson<RechargeStatus>(path`/shop/recharge/${orderNo}/payment-status`),

  /** Opens the circle to its new member at once. The server does so by itself a little later, so a failure is none. */
  async confirmCircle(type = '', circleId = '', orderId: string): Promise<void> {
    const step = circleSteps[type]
    if (!step || !circleId) return
    await postJson(path`/circles/${circleId}/${step}/confirm`, { orderId }).catch(() => {})
  },
}
