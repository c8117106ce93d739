import { onScopeDispose, reactive, shallowRef } from 'vue'
import { useTicket } from '@/core/page/useTicket'
import { orderApi } from '@/orders/orderApi'
import { confirmAmount } from '@/payments/confirmAmount'
import { wechatPayApi } from '@/payments/payingApi'
import { toast, toastSuccess } from '@/platform/dialogs'
import { onPageHide, onPageShow } from '@/platform/pageStack/hooks'
import { createPollLoop } from '@/platform/pollLoop'

export const mostPolls = 40
const pollPause = 3000
/** The success is read before the next page opens. */
const successPause = 1200

export interface ScanPaymentWish {
  order: { id: string; amount: number }
  /** The price that the page has shown. */
  shown: number
  paidText: string
  /** Told when no payment has come in time. */
  lateText: string
  /** At once: the page must not offer the same payment again. */
  onPaid(): unknown
  /** A moment later, and only while the page is still on top. */
  goOn(): unknown
}

export type ScanPayment = ReturnType<typeof useScanPayment>

/**
 * Has an order paid by a code that WeChat scans; `ScanPaySheet` draws it. Only the server's word on the order is a
 * success. The wait goes on while the app is in the background, as that is where people pay.
 */
export function useScanPayment() {
  const open = shallowRef<ScanPaymentWish & { link: string }>()
  const polls = shallowRef(0)
  const takeTicket = useTicket()
  let isCovered = false
  onPageHide(() => (isCovered = !document.hidden))
  onPageShow(() => (isCovered = false))
  let jump: ReturnType<typeof setTimeout> | undefined

  const loop = createPollLoop(
    async (isValid) => {
      const { order, paidText, lateText, onPaid, goOn } = open.value!
      polls.value++
      const state = await orderApi.getOrderPayState(order.id).catch(() => undefined)
      if (!isValid() || (!state?.paid && polls.value < mostPolls)) return
      cancel()
      if (!state?.paid) return void toast(lateText)
      void toastSuccess(paidText)
      onPaid()
      jump = setTimeout(() => isCovered || goOn(), successPause)
    },
    () => pollPause,
  )

  /** The order stays unpaid, and the server hands it out again. */
  function cancel(): void {
    loop.stop()
    clearTimeout(jump)
    open.value = undefined
  }
  onScopeDispose(cancel)

  /** Resolves false when the server has no code to give; rejects when it refuses. */
  async function begin(wish: ScanPaymentWish): Promise<boolean> {
    const isValid = takeTicket()
    if (!(await confirmAmount(wish.shown, wish.order.amount))) return true
    const { codeUrl: link } = await wechatPayApi.payOrderNative(wish.order.id)
    if (!isValid()) return true
    if (!link) return false
    cancel()
    open.value = { ...wish, link }
    polls.value = 0
    loop.start({ atOnce: false })
    return true
  }

  return reactive({ open, polls, begin, cancel })
}
