import { path } from '@/core/server/path'
import type { Order, OrderDetail } from './order'
import type { PaidServiceRoute } from './paidServiceRoutes'

/** A button under an order: it leads somewhere, or changes the order. */
export interface OrderAction {
  label: string
  href?: string
  act?: 'cancel' | 'confirm'
  /** What the order waits for. */
  isMain?: boolean
}

const cancel: OrderAction = { label: '取消订单', act: 'cancel' }
const confirm: OrderAction = { label: '确认收货', act: 'confirm', isMain: true }

const review = ({ id, canReview }: Order, label = '去评价') =>
  canReview && { label, href: path`/orders/${id}/review` }
const afterSale = ({ id }: Order, label: string) => ({
  label,
  href: path`/shop/after-sale?orderId=${id}`,
})
const track = ({ id }: Order) => ({ label: '查看物流', href: path`/orders/logistics?orderId=${id}` })
const learn = ({ products: [course], orderType }: Order) =>
  orderType === 'COURSE' &&
  course.id && { label: '立即学习', href: path`/courses/${course.id}/player`, isMain: true }

const present = (actions: (OrderAction | false | '' | undefined)[]) =>
  actions.filter((action): action is OrderAction => Boolean(action))

const isDelivered = ({ status }: Order) => ['pending_ship', 'pending_receive', 'completed'].includes(status)

/** On a card of the list. */
export function listCardActions(order: Order): OrderAction[] {
  const { id, status, isVirtual, payAmount, canConfirm } = order
  const show = { label: '查看详情', href: path`/orders/${id}` }
  if (status === 'pending_pay')
    return [
      cancel,
      { label: '去支付', href: path`/shop/paying?orderId=${id}&amount=${payAmount}`, isMain: true },
    ]
  if (!isDelivered(order)) return [show]
  if (isVirtual) return present([review(order), learn(order) || show])
  if (status === 'pending_ship') return [afterSale(order, '申请退款'), show]
  if (status === 'pending_receive') return present([track(order), canConfirm && confirm])
  return present([afterSale(order, '申请售后'), review(order), { label: '再次购买', href: '/shop/cart' }])
}

/** Under the goods, on the page of the order. */
export function listGoodsActions(order: Order): OrderAction[] {
  const { id, status, isVirtual } = order
  if (status === 'pending_ship') return isVirtual ? [] : [afterSale(order, '申请退款')]
  if (status !== 'pending_receive' && status !== 'completed') return []
  return present([
    review(order, '评价晒单'),
    !isVirtual && afterSale(order, '申请售后'),
    !isVirtual && { label: '申请换货', href: path`/shop/exchange?orderId=${id}` },
  ])
}

/** Android pays through Alipay; elsewhere the order knows how its payment was begun. */
function writePayLink({ id, payAmount, payMethodId }: OrderDetail, platform: string): string {
  if (platform === 'android') return path`/shop/paying?orderId=${id}&method=alipay`
  return path`/shop/paying?orderId=${id}&amount=${payAmount}` + (payMethodId ? `&method=${payMethodId}` : '')
}

/** At the foot of the order's page. */
export function listDetailActions(
  order: OrderDetail,
  platform: string,
  service?: PaidServiceRoute,
): OrderAction[] {
  const { status, isVirtual, circleRefundAmount } = order
  if (status === 'pending_pay')
    return [cancel, { label: '去支付', href: writePayLink(order, platform), isMain: true }]
  if (status === 'cancelled') return [{ label: '重新下单', href: '/mall', isMain: true }]
  if (isVirtual)
    return present([
      circleRefundAmount !== undefined && { label: '查看退款', href: '/pkg-circle/circles/my-refunds' },
      review(order),
      learn(order),
      isDelivered(order) && service && { label: service.label, href: service.path, isMain: true },
    ])
  if (status === 'pending_ship') return [afterSale(order, '申请退款')]
  if (status === 'pending_receive') return [track(order), confirm]
  if (status === 'completed')
    return present([
      review(order),
      afterSale(order, '申请售后'),
      { label: '再次购买', href: '/mall', isMain: true },
    ])
  return []
}
