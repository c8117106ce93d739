import { computed, onScopeDispose, reactive, ref } from 'vue'
import { redirectPage, relaunchPage } from '@/core/navigation/navigation'
import { returnAfterRecharge } from '@/core/purchaseIdentity/recharge'
import { failureText } from '@/core/server/apiAnswer'
import { path, toQuery } from '@/core/server/path'
import { suspendSession } from '@/core/session/session'
import { loginRedirectKey } from '@/core/session/storageKeys'
import { analytics } from '@/core/shell/analytics'
import { orderApi } from '@/orders/orderApi'
import { orderRoute, type VoiceReturn } from '@/orders/paidServiceRoutes'
import type { OrderPayState } from '@/orders/serverOrder'
import {
  openPaying,
  readNextPayments,
  returnToLive,
  toReturnFields,
  writePayingQuery,
} from '@/payments/openPaying'
import { payingApi, wechatPayApi } from '@/payments/payingApi'
import { isIosDigitalOrderBlocked, isMiniProgramPayAvailable } from '@/payments/payMethods'
import { tellGranted } from '@/payments/useGranted'
import { toastSuccess } from '@/platform/dialogs'
import { openUrl } from '@/platform/openUrl'
import type { Query } from '@/platform/pageStack/address'
import { writeStorage } from '@/platform/storage'
import { getPlatform } from '@/platform/system'
import {
  assertWechatLink,
  closedOrderTexts,
  explainRefusal,
  isOrderId,
  mostPolls,
  pollDelay,
  routeAfterPayment,
  unreadText,
} from './payingRules'

/*
 * The server's word on the order is the only proof of a payment; no other event leads to "success".
 *
 *   state        event                                            next
 *   loading      the order is paid                                success
 *                waits to be paid: opened from the shop           paying
 *                waits to be paid: the person comes from paying   confirming
 *                cancelled, refunded, not readable                failed
 *   paying       WeChat has opened, or the countdown is over      confirming
 *                WeChat did not open                              failed, cancelled
 *   confirming   the server says paid                             success
 *                the server says cancelled or refunded            failed
 *                70 times no answer                               timeout
 *   failed, timeout, cancelled: the person tries again            the order is read first, then paying
 *   success      leads on to what was bought; with another order of the same checkout, it asks for that first
 */
export type PayingState = 'loading' | 'paying' | 'confirming' | 'success' | 'failed' | 'timeout' | 'cancelled'

const countdownSeconds = 180
/** WeChat that has not refused by then has opened. */
const openingTime = 400

export function usePaying(query: Query) {
  const {
    orderId = '',
    method = 'wechat',
    rechargeOrderNo = '',
    returnLiveRoomId,
    returnRecordId,
    returnVoiceScene: scene,
    returnVoiceContextId: contextId,
    returnVoiceSectionId: sectionId,
  } = query
  const isRecharge = query.scene === 'recharge'
  const returnVoice: VoiceReturn = { scene, contextId, sectionId }
  const returns = { returnLiveRoomId, returnRecordId, returnVoice }
  const next = readNextPayments(query.next)

  const state = ref<PayingState>('loading')
  const message = ref('')
  const isOthersOrder = ref(false)
  /** Cancelled or refunded: there is nothing left to pay. */
  const isClosed = ref(false)
  const secondsLeft = ref(countdownSeconds)
  const amount = ref(query.amount || '0')
  const showsAlipay = ref(false)

  /** What was begun under another number is over. */
  let run = 0
  let isLeaving = false
  let isBusy = false
  let timer: ReturnType<typeof setTimeout> | undefined
  let countdown: ReturnType<typeof setInterval> | undefined

  const isWaiting = computed(() => state.value === 'paying' || state.value === 'confirming')

  function stop(): void {
    run++
    clearTimeout(timer)
    clearInterval(countdown)
  }
  function leavePage(): void {
    isLeaving = true
    stop()
  }
  onScopeDispose(leavePage)

  function fail(text: string, next: PayingState = 'failed'): void {
    stop()
    message.value = text
    state.value = next
  }

  function close(text: string): void {
    isClosed.value = true
    fail(text)
  }

  function begin(next: PayingState): () => boolean {
    stop()
    const mine = run
    state.value = next
    message.value = ''
    isOthersOrder.value = false
    isClosed.value = false
    secondsLeft.value = countdownSeconds
    countdown = setInterval(() => {
      secondsLeft.value = Math.max(0, secondsLeft.value - 1)
      if (secondsLeft.value) return
      clearInterval(countdown)
      if (state.value === 'paying') state.value = 'confirming'
    }, 1000)
    return () => mine === run && !isLeaving
  }

  // ---------- Arriving and trying again ----------

  function start() {
    if (isRecharge) return startRecharge()
    if (!orderId) return fail('缺少订单信息')
    if (method !== 'alipay') return void checkOrder(query.paymentReturn === '1')
    if (getPlatform() !== 'ios') showsAlipay.value = true
    else void checkOrder(false)
  }

  function startRecharge() {
    const coins = Number(query.amountCoin)
    if (!Number.isInteger(coins) || coins <= 0) return fail('缺少有效充值金额')
    if (rechargeOrderNo) return wait()
    fail(
      method === 'wechat'
        ? '请返回钱包选择已开通的充值方式；iOS 请使用 Apple 应用内购买'
        : '当前 App 尚未开通此支付方式，请返回选择微信支付',
    )
  }

  /** An order is paid only after it has been read, so that none is paid twice. */
  async function checkOrder(isBackFromPaying: boolean): Promise<void> {
    if (isBusy || isLeaving) return
    isBusy = true
    const isCurrent = begin('confirming')
    try {
      const order = await orderApi.getOrderPayState(orderId, true)
      if (isCurrent()) await followOrder(order, isBackFromPaying)
    } catch (error) {
      if (!isCurrent()) return
      const { message } = error as Error
      const refusal = explainRefusal(message)
      if (isBackFromPaying && !refusal) return wait()
      const unread = method === 'alipay' ? message || '订单核验失败，请稍后重试' : unreadText
      fail(refusal?.text ?? unread)
      isOthersOrder.value = refusal?.isOthersOrder ?? false
    } finally {
      isBusy = false
    }
  }

  async function followOrder(order: OrderPayState, isBackFromPaying: boolean): Promise<void> {
    const { status, paid, type = '', hasShippingInfo } = order
    if (paid) return complete(order, false)
    const closed = closedOrderTexts[status]
    if (closed) return close(closed)
    if (method === 'alipay' && status !== 'PENDING') return fail('订单当前状态不可支付')
    if (status !== 'PENDING' || isBackFromPaying) return wait()
    if (isIosDigitalOrderBlocked(getPlatform(), type, hasShippingInfo))
      return fail('iOS 数字权益暂未开放购买')
    if (method === 'alipay') showsAlipay.value = true
    else await payByWechat()
  }

  async function payByWechat(): Promise<void> {
    const isCurrent = begin('paying')
    try {
      if (method !== 'wechat') throw new Error('当前 App 尚未开通此支付方式，请返回选择微信支付')
      if (!(await isMiniProgramPayAvailable()))
        throw new Error('微信小程序支付入口暂未开放，请返回原订单选择其他已开通的付款方式')
      if (!isOrderId(orderId)) throw new Error('订单信息无效')
      const { scheme } = Object(await wechatPayApi.getWechatMiniPaymentLink(orderId))
      assertWechatLink(scheme)
      if (!isCurrent()) return
      await openWechat(scheme)
    } catch (error) {
      const text = failureText(error, '微信支付暂时不可用，请稍后重试')
      if (isCurrent()) fail(text, text.includes('取消') ? 'cancelled' : 'failed')
      return
    }
    if (!isCurrent()) return
    state.value = 'confirming'
    poll(isCurrent, 0, 600)
  }

  // ---------- Waiting for the server's word ----------

  function wait(): void {
    poll(begin('confirming'), 0, 300)
  }

  function poll(isCurrent: () => boolean, pollsDone: number, first: number): void {
    timer = setTimeout(
      async () => {
        try {
          await (isRecharge ? pollRecharge(isCurrent) : pollOrder(isCurrent))
        } catch {} // the next one may get through
        if (!isCurrent() || !isWaiting.value) return
        if (pollsDone + 1 >= mostPolls) fail('', 'timeout')
        else poll(isCurrent, pollsDone + 1, first)
      },
      pollDelay(pollsDone, first),
    )
  }

  async function pollOrder(isCurrent: () => boolean): Promise<void> {
    const order = await orderApi.getOrderPayState(orderId)
    if (!isCurrent()) return
    const closed = closedOrderTexts[order.status]
    if (order.paid) await complete(order, true)
    else if (closed) close(closed)
  }

  async function pollRecharge(isCurrent: () => boolean): Promise<void> {
    const { status, amountRmb } = await payingApi.fetchRechargeStatus(rechargeOrderNo)
    if (!isCurrent()) return
    if (status === 'FAILED') return fail('本次充值未完成')
    if (status === 'REFUNDED') return fail('本次充值已退款')
    if (status !== 'PAID') return
    stop()
    if (amountRmb) amount.value = String(amountRmb)
    state.value = 'success'
    analytics.purchase({
      type: 'recharge',
      orderId: rechargeOrderNo,
      amount: Number(amount.value),
      method: 'wechat',
    })
    leadOn(() => {
      if (!returnAfterRecharge()) redirectPage('/pkg-mine/wallet/index')
    })
  }

  // ---------- Paid ----------

  async function complete(order: OrderPayState, isNews: boolean): Promise<void> {
    stop()
    const mine = run
    await payingApi.confirmCircle(order.type, order.targetId, orderId)
    if (isLeaving || mine !== run) return
    state.value = 'success'
    if (isNews) analytics.purchase({ type: 'shop_order', orderId, amount: amount.value, method })
    announce(order)
    if (next.length) return
    const route = routeAfterPayment(orderId, order, returnRecordId, returnVoice)
    if (route !== orderRoute(orderId)) return leaveFor(route)
    leadOn(() => redirectPage(`/shop/pay-success?${toQuery({ orderId, ...toReturnFields(returns) })}`))
  }

  const announce = ({ type = '', targetId = '' }: Pick<OrderPayState, 'type' | 'targetId'>) =>
    tellGranted({ businessType: type.replace(/^CIRCLE_.*/, 'CIRCLE'), targetId, orderId })

  /** Lets the person see that it worked. */
  function leadOn(go: () => void): void {
    timer = setTimeout(() => {
      if (!isLeaving) go()
    }, 900)
  }

  function leaveFor(address: string): void {
    leavePage()
    void relaunchPage(address).then(() => {
      isLeaving = false // still here: the other page did not open
    })
  }

  /** Alipay's part of the page has seen the order paid. */
  async function finishAlipay(order: Pick<OrderPayState, 'type' | 'targetId'>): Promise<void> {
    await payingApi.confirmCircle(order.type, order.targetId, orderId)
    if (isLeaving) return
    announce(order)
    if (next.length) {
      showsAlipay.value = false
      state.value = 'success'
      return
    }
    const route = routeAfterPayment(orderId, order, returnRecordId, returnVoice)
    if (!returnLiveRoomId || route !== orderRoute(orderId)) return leaveFor(route)
    void toastSuccess('支付成功')
    leave()
  }

  function payNext(): void {
    const [{ orderId, amount }, ...later] = next
    openPaying({ orderId, amount, method, next: later, ...returns }, { replace: true })
  }

  // ---------- The person goes ----------

  const homeOfPayment = () => (isRecharge ? '/pkg-mine/wallet/index' : path`/orders/${orderId}`)

  function leave() {
    if (isLeaving) return
    if (!returnLiveRoomId) return leaveFor(homeOfPayment())
    leavePage()
    returnToLive(returnLiveRoomId)
  }

  function retry(): void {
    if (isRecharge) startRecharge()
    else void checkOrder(false)
  }

  function signInAsBuyer(): void {
    const page = `/pkg-shop/paying/index?${writePayingQuery({ orderId, method, amount: Number(amount.value), next, ...returns })}`
    suspendSession()
    writeStorage(loginRedirectKey, `${page}&fromApp=1`)
    leaveFor('/pkg-auth/login/index')
  }

  start()

  return reactive({
    isRecharge,
    canAskAgain: isRecharge && Boolean(rechargeOrderNo),
    returnLiveRoomId,
    orderId,
    method,
    state,
    message,
    isOthersOrder,
    isClosed,
    secondsLeft,
    amount,
    showsAlipay,
    leave,
    retry,
    showOrder: () => leaveFor(homeOfPayment()),
    signInAsBuyer,
    finishAlipay,
    next,
    payNext,
  })
}

function openWechat(link: string): Promise<void> {
  return new Promise((resolve, reject) => {
    setTimeout(resolve, openingTime)
    openUrl(link, () => reject(new Error('未能打开微信，请确认已安装或更新微信')))
  })
}
