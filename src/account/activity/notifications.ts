import type { ServerNotification } from '@/content/support/notificationFeed'
import { formatAgo } from '@/core/format'
import { path } from '@/core/server/path'

export interface InboxNotification {
  id: string
  kind: 'interaction' | 'system' | 'transaction' | 'income'
  category: string
  title: string
  content: string
  time: string
  isRead: boolean
  /** Empty when it opens nothing. */
  link: string
}

export const notificationTypeTable: Partial<Record<string, Pick<InboxNotification, 'kind' | 'category'>>> = {
  ENTITLEMENT: { kind: 'transaction', category: '权益' },
  COMMENT: { kind: 'interaction', category: '评论' },
  LIKE: { kind: 'interaction', category: '点赞' },
  FOLLOW: { kind: 'interaction', category: '关注' },
  SYSTEM: { kind: 'system', category: '系统通知' },
  AUDIT: { kind: 'system', category: '审核通知' },
  PURCHASE: { kind: 'transaction', category: '订单' },
  REFUND: { kind: 'transaction', category: '退款' },
  EARNING: { kind: 'income', category: '收益' },
}

/** An address that ends in "/" or "=" takes the id. */
const targetLinks = new Map(
  Object.entries({
    entitlement: '/mine/memberships',
    points: '/mine/points',
    coupon: '/shop/coupons',
    member: '/vip',
    competition: '/pkg-competition/detail/index?id=',
    article: '/article/',
    course: '/course/',
    video: '/video/',
    product: '/mall/product/',
    post: '/pkg-circle/circles/post?id=',
    circle_post: '/pkg-circle/circles/post?id=',
    circle: '/pkg-circle/circles/detail?id=',
    order: '/orders/',
    live: '/live/',
    station: '/pkg-operator/station-home/index',
    report: '/report/result/',
    bounty: '/bounty/',
    question: '/pkg-circle/circles/question-detail?id=',
    feedback: '/feedback?tab=history&feedbackId=',
    circle_refund: '/pkg-circle/circles/my-refunds',
    circle_exit_request: '/pkg-circle/circles/exit-requests',
    circle_violation: '/pkg-circle/circles/sanction-notice',
    live_room: '/live/',
    classic: '/classics/',
    user: '/user/',
    withdrawal: '/wallet/withdraw-records',
    invoice: '/pkg-order/invoice/index',
    consult_call: '/pkg-circle/circles/my-calls',
    case: '/pkg-mine/submissions/index',
    couple: '/pkg-paipan/couple/mine',
    mentorship: '/pkg-mine/mentorship/index',
    certification: '/pkg-mine/verification/index',
    creator: '/pkg-video/creator/index',
    institute: '/pkg-institute/my-tasks/index',
    institute_desk: '/pkg-institute/manage/index',
    operator_desk: '/pkg-operator/operator-panel/index',
    shop_application: '/pkg-merchant/application-status/index',
    shop_desk: '/pkg-merchant/dashboard/index',
    station_desk: '/pkg-operator/station-workbench/index',
    venue_desk: '/pkg-offline/manage/index',
  }),
)

export function notificationTargetLink(type?: string | null, id?: string | null): string {
  const link = targetLinks.get(type?.toLowerCase() ?? '')
  const target = String(id ?? '').trim()
  if (!link || !target) return ''
  return /[/=]$/.test(link) ? link + path`${target}` : link
}

export const normalizeNotification = (given: Partial<ServerNotification>): InboxNotification => ({
  id: String(given.id),
  ...(notificationTypeTable[given.type?.toUpperCase() ?? ''] ?? { kind: 'system', category: '通知' }),
  title: given.title ?? '',
  content: given.content ?? '',
  time: formatAgo(given.createdAt),
  isRead: Boolean(given.isRead),
  link: notificationTargetLink(given.targetType, given.targetId),
})

const operationsWords =
  /依赖降级|服务降级|降级通知|熔断|限流|监控告警|健康检查|巡检|运维|mock|超时告警|回源失败|接口异常告警/i

/** What is meant for those who run the server. People may use the same words, and are heard. */
const isOperationsAlert = ({ kind, title, content }: InboxNotification) =>
  kind === 'system' && operationsWords.test(`${title} ${content}`)

/** What says the same is listed once; but each right that was given counts. */
export function toInbox(given: Partial<ServerNotification>[]): InboxNotification[] {
  const inbox = new Map<string, InboxNotification>()
  for (const one of given.map(normalizeNotification)) {
    const key = [one.category === '权益' ? one.id : '', one.title, one.content].join('|')
    if (!isOperationsAlert(one) && !inbox.has(key)) inbox.set(key, one)
  }
  return [...inbox.values()]
}
