import { path } from '@/core/server/path'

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
    client_report: '/pkg-workspace/report/index?id=',
    shared_report: '/pkg-workspace/shared/index?token=',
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
    deletion: '/mine/delete-account',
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

/** What a tap on a notification opens; empty when that is nothing. */
export function notificationTargetLink(type?: string | null, id?: string | null): string {
  const link = targetLinks.get(type?.toLowerCase() ?? '')
  const target = String(id ?? '').trim()
  if (!link || !target) return ''
  return /[/=]$/.test(link) ? link + path`${target}` : link
}
