import { path } from '@/core/server/path'
import { getJson, postJson } from '@/core/server/requestClient'

export interface RechargeStatus {
  /** "PAID", "FAILED", "REFUNDED"; anything else is waited for. */
  status?: string
  amountRmb?: number
}

const circleSteps: Partial<Record<string, string>> = { CIRCLE_JOIN: 'join', CIRCLE_RENEW: 'renew' }

/** Begins the payment of an order at WeChat. */
export const wechatPayApi = {
  getWechatMiniPaymentLink: (orderId: string) =>
    postJson<{ scheme?: string }>(path`/shop/orders/${orderId}/pay/mini-program-link`, {}),

  /** For a code on the screen that another phone pays. */
  async payOrderNative(orderId: string) {
    const raw = await postJson<{ code_url?: string; codeUrl?: string }>(
      path`/shop/orders/${orderId}/pay/native`,
      {},
    )
    return { codeUrl: raw.code_url ?? raw.codeUrl, raw }
  },

  payOrderJsapi: (orderId: string, { openid, channel }: { openid?: string; channel?: string } = {}) =>
    postJson(path`/shop/orders/${orderId}/pay/jsapi`, {
      openid: openid || undefined,
      channel: channel || undefined,
    }),

  payOrderApp: (orderId: string, platform: string) =>
    postJson(path`/shop/orders/${orderId}/pay/app`, { platform }),

  async payOrderH5(orderId: string) {
    const answer = await postJson<Partial<Record<'mwebUrl' | 'mweb_url' | 'h5Url', string>>>('/shop/pay/h5', {
      orderId,
    })
    return { mwebUrl: answer.mwebUrl ?? answer.mweb_url ?? answer.h5Url }
  },
}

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
