import { useAction } from '@/core/page/useAction'
import { useTicket } from '@/core/page/useTicket'
import { getAccountRevision } from '@/core/session/session'
import { orderApi } from '@/orders/orderApi'
import { chooseDigitalGoodsChannel } from '@/payments/apple/purchaser'
import { confirmAmount } from '@/payments/confirmAmount'
import { openPaying, type PayingRequest } from '@/payments/openPaying'
import { checkoutApi } from './checkoutApi'

interface Item {
  type: 'VOICE_MINUTES' | 'YUNZHU_MEMBER' | 'YUNZHU_REPORT' | 'PRACTITIONER_PRO'
  targetId: string
  sourceContentType?: string
  sourceContentId?: string
}

interface Options {
  returns?: Pick<PayingRequest, 'returnRecordId' | 'returnVoice'>
  /** With it, the page's last order is looked at before the same is ordered again; told when that one was paid. */
  onAlreadyPaid?: () => unknown
  /** With it, too, nothing else is ordered while that order is unpaid: this is said instead. */
  whileOtherIsOpen?: string
  /** `reused`: the server has handed back an order that was still open. */
  onOrdered?: (order: { reused?: boolean }) => void
}

/** Orders minutes, a membership or a report elsewhere than on an iPhone, and takes the order to its payment. */
export function useDigitalOrder({ returns, onAlreadyPaid, whileOtherIsOpen, onOrdered }: Options) {
  const { busy, run } = useAction()
  const takeTicket = useTicket()
  let last: { orderId: string; amount: number; targetId: string; account: number } | undefined

  async function create(item: Item, shown: number) {
    const account = getAccountRevision()
    const { id, amount, reused } = await checkoutApi.createOrder({ ...item, quantity: 1 })
    onOrdered?.({ reused })
    last = { orderId: id, amount: amount || shown, targetId: item.targetId, account }
    return last
  }

  /** Undefined when nothing is left to pay. */
  async function findOrCreate(item: Item, shown: number) {
    const isOther = last?.targetId !== item.targetId
    if (!onAlreadyPaid || last?.account !== getAccountRevision() || (isOther && !whileOtherIsOpen))
      return create(item, shown)
    const { status, paid } = await orderApi.getOrderPayState(last.orderId)
    if (status === 'PENDING' && isOther) throw new Error(whileOtherIsOpen)
    if (status === 'PENDING') return last
    if (status === 'CANCELLED' || status === 'REFUNDED') return create(item, shown)
    if (!paid) throw new Error('暂时无法确认原订单状态，请稍后重试')
    last = undefined
    await onAlreadyPaid()
  }

  /** `shown` is the price on the screen, in yuan. */
  const buy = (item: Item, shown: number, fallback = '下单失败，请重试') =>
    run(
      async () => {
        const isValid = takeTicket()
        const method = chooseDigitalGoodsChannel()
        const order = await findOrCreate(item, shown)
        if (order && isValid() && (await confirmAmount(shown, order.amount)) && isValid())
          openPaying({ orderId: order.orderId, amount: order.amount, method, ...returns })
      },
      { fallback },
    )

  return { busy, buy }
}
