import { path } from '@/core/server/path'
import type { VoiceReturn } from '@/orders/paidServiceRoutes'
import { orderRoute, resolvePaidServiceRoute } from '@/orders/paidServiceRoutes'

/** Polls follow each other closely at first: most payments are known within seconds. */
export const pollDelay = (pollsDone: number, first: number): number => {
  if (!pollsDone) return first
  return pollsDone < 6 ? 1000 : 3000
}

export const mostPolls = 70

/** Only WeChat's own link to a mini-program's business page is opened. */
export function assertWechatLink(link: unknown): asserts link is string {
  const isLink =
    typeof link === 'string' && /^weixin:\/\/dl\/business\/\?t=[\w-]{4,512}(&[\w~.%=&-]*)?$/.test(link)
  if (!isLink) throw new Error('微信支付小程序入口无效')
}

export const isOrderId = (id: string) => /^[\w-]{8,128}$/.test(id)

export const closedOrderTexts: Partial<Record<string, string>> = {
  CANCELLED: '该订单已取消，请重新下单',
  REFUNDED: '该订单已退款，请查看订单详情',
}

export const unreadText = '暂时无法核实订单状态，请重试；不会重复扣款'

/** Why this person will never read the order; undefined when the next try may get through. */
export function explainRefusal(message: string): { text: string; isOthersOrder?: boolean } | undefined {
  if (message.includes('只能查看自己的订单'))
    return { text: '此订单属于另一个账号，请使用下单手机号登录', isOthersOrder: true }
  if (message.includes('订单不存在')) return { text: '订单不存在或链接已失效，请从原订单重新进入' }
  return undefined
}

interface PaidOrder {
  type?: string
  targetId?: string
}

/** Straight to what was bought, where that has a page of its own; else to the order. */
export function routeAfterPayment(
  orderId: string,
  { type = '', targetId = '' }: PaidOrder,
  returnRecordId?: string,
  voice?: VoiceReturn,
): string {
  if (/^CIRCLE_(JOIN|RENEW)$/.test(type) && targetId)
    return path`/circles/${targetId}?paymentSuccess=1&paymentOrderId=${orderId}`
  if (type === 'COURSE' && targetId) return path`/courses/${targetId}?paymentSuccess=1`
  if (type === 'INSTITUTE_CONTENT' && targetId) return path`/pkg-institute/contents/detail?id=${targetId}`
  if (type === 'MEMBER') return '/vip?paymentSuccess=1'
  return resolvePaidServiceRoute(type, targetId, returnRecordId, voice)?.path ?? orderRoute(orderId)
}
