import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { isRefusal } from '@/core/server/apiAnswer'
import { getCurrentUserId } from '@/core/session/session'
import { beginAppActivity } from '@/core/shell/appActivity'
import { isPaidStatus } from '@/orders/serverOrder'
import { openUrl } from '@/platform/openUrl'
import { storage } from '@/platform/storage'
import { isAndroidPlatform } from '@/platform/system'
import { type HuifuOrder, huifuApi } from './huifuApi'
import { createReadLimit, type HuifuPaymentRecord, isCodeUsable, toAlipayLaunchUrl } from './huifuRules'

type Phase =
  'ready' | 'checking' | 'pending' | 'success' | 'closed' | 'unsupported' | 'unknown' | 'openFailed'

/*
 *   phase        what the server says of the order        what the person can do
 *   pending      not paid, and its code is open           pay in Alipay, open it again, ask again
 *   unknown      not paid, and no code to be trusted      ask again, go back to the order
 *   openFailed   not paid; Alipay did not open            open it again
 *   success      paid                                     nothing: the page leads on
 *   closed       cancelled, or paid another way           go back to the order
 *   unsupported  not asked: Alipay needs Android          go back to the order
 *
 * There is never a second payment for an order. When its code is lost or old, the server is asked again, and must name the
 * same trade; the number is written to the device before that, so that another one is not opened on a later visit either.
 */
const texts = {
  start: '正在准备付款…',
  checking: '正在核对订单…',
  opened: '请在支付宝完成付款，返回后将自动核对结果',
  unpaid: '尚未确认付款；如已付款请稍后再查，取消付款可重试原订单',
  success: '支付结果已由服务端确认',
  closed: '订单当前不可支付，请返回订单查看',
  otherMethod: '订单已使用其他支付方式，请返回订单确认支付结果',
  otherUser: '登录状态已变化，请返回订单重新进入',
  unsupported: '当前设备暂不支持此支付宝付款方式，请返回订单选择其他方式',
  noCode: '支付凭据暂不可用，请查询原订单或返回订单处理；不会重复发起付款',
  unknown: '暂未确认支付结果，请查询原订单后再试',
  openFailed: '未能打开支付宝，请确认已安装；可重试打开原订单',
}

const pollDelay = 3000
const mostPolls = 70
const finalPhases: Phase[] = ['success', 'closed', 'unsupported']

export function useHuifuPayment(orderId: string, onPaid: (order: HuifuOrder) => void) {
  const phase = ref<Phase>('ready')
  const message = ref(texts.start)
  /** What the person has asked for is under way. The page's own looks at the order disturb nobody. */
  const isBusy = ref(false)
  const amount = ref<number>()
  const record = shallowRef<HuifuPaymentRecord>()
  const canOpen = computed(() => !finalPhases.includes(phase.value) && isCodeUsable(record.value))

  const userId = getCurrentUserId()
  const recordKey = `vexo:huifu-alipay:${userId}:${orderId}`
  const mayAskChannel = createReadLimit()
  const endActivity = beginAppActivity('payment')
  /** False while the page is hidden, and once the payment is over for it. */
  let isActive = true
  let openings = 0
  let polls = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  function show(next: Phase, text: string): void {
    phase.value = next
    message.value = text
    if (finalPhases.includes(next)) endActivity()
  }

  /** Every answer passes here: it may come when somebody else is signed in. */
  async function own<T>(answer: Promise<T>): Promise<T> {
    const result = await answer
    assertOwn()
    return result
  }
  function assertOwn(): void {
    if (getCurrentUserId() !== userId) throw new Error(texts.otherUser)
  }

  async function read(isStrict = false): Promise<HuifuOrder> {
    const mayAsk = mayAskChannel(isStrict)
    if (isStrict && !mayAsk) throw new Error(texts.unknown)
    const order = await own(huifuApi.readOrder(orderId, mayAsk))
    amount.value = order.amount
    return order
  }

  /** Whether the order still waits to be paid, and by us. */
  function isOpen(order: HuifuOrder): boolean {
    if (!isActive) return false
    if (order.status === 'PENDING') return true
    if (isPaidStatus(order.status)) {
      stop()
      show('success', texts.success)
      onPaid(order)
    } else show('closed', texts.closed)
    return false
  }

  let running = Promise.resolve()

  /** One after the other. Whatever fails in it leaves the result open, unless the server has said no. */
  const step = (work: () => Promise<void>) => (running = running.then(() => take(work)))

  async function take(work: () => Promise<void>): Promise<void> {
    if (!isActive || !userId || phase.value === 'success') return
    if (!isAndroidPlatform()) return show('unsupported', texts.unsupported)
    if (isBusy.value) show('checking', texts.checking)
    try {
      await work()
    } catch (error) {
      if (isRefusal(error)) show('closed', error.message)
      else show('unknown', texts.unknown)
    }
  }

  function load(): void {
    const stored = storage.get(recordKey) as HuifuPaymentRecord | undefined
    if (stored && (stored.orderId !== orderId || typeof stored.requestedAt !== 'number'))
      throw new Error(texts.unknown)
    record.value = stored
  }

  function save(next: HuifuPaymentRecord): void {
    storage.setVerified(recordKey, next)
    record.value = next
  }

  async function requestCode({ payTransactionId }: HuifuOrder): Promise<void> {
    const known = record.value?.outTradeNo ?? payTransactionId
    const attempt: HuifuPaymentRecord = { orderId, requestedAt: Date.now(), outTradeNo: known }
    save(attempt)
    const { outTradeNo, qrCode } = await own(huifuApi.requestHuifuPay(orderId, 'alipay'))
    toAlipayLaunchUrl(qrCode)
    if (!outTradeNo) throw new Error(texts.unknown)
    const isSame = [known, payTransactionId].every((number) => !number || number === outTradeNo)
    if (isSame) save({ ...attempt, outTradeNo, qrCode })
  }

  const open = () =>
    step(async () => {
      let order = await read(true)
      if (!isOpen(order)) return
      if (order.payTransactionId && order.payMethod !== 'HUIFU') return show('closed', texts.otherMethod)
      load()
      if (!isCodeUsable(record.value)) {
        await requestCode(order)
        order = await read(true)
        if (!isOpen(order)) return
      }
      const isOurs = order.payMethod === 'HUIFU' && order.payTransactionId === record.value?.outTradeNo
      if (!isOurs || !isCodeUsable(record.value)) return show('unknown', texts.noCode)
      show('pending', texts.opened)
      openAlipay()
    })

  function openAlipay(): void {
    const opening = ++openings
    openUrl(toAlipayLaunchUrl(record.value?.qrCode), () => {
      if (opening === openings && !finalPhases.includes(phase.value)) show('openFailed', texts.openFailed)
    })
  }

  const ask = () =>
    step(async () => {
      const order = await read()
      if (!isOpen(order)) return
      if (order.payMethod === 'HUIFU' && order.payTransactionId) {
        const isAsked = await own(huifuApi.query(order.payTransactionId)).then(
          () => true,
          () => false,
        )
        if (!isOpen(await read())) return
        if (!isAsked) throw new Error(texts.unknown)
      }
      if (isCodeUsable(record.value)) show('pending', texts.unpaid)
      else show('unknown', texts.noCode)
    })

  /** Until the code is here, as when the line was lost on the way to it, there is nothing to check. */
  const check = () => (record.value?.outTradeNo ? ask() : open())

  function poll(): void {
    clearTimeout(timer)
    const isOver = finalPhases.includes(phase.value) || polls >= mostPolls
    if (!isActive || isOver || !userId || getCurrentUserId() !== userId) return
    timer = setTimeout(async () => {
      polls++
      await check()
      poll()
    }, pollDelay)
  }

  function stop(): void {
    isActive = false
    clearTimeout(timer)
  }

  async function restart(work: () => Promise<void>): Promise<void> {
    if (isBusy.value) return
    polls = 0
    isBusy.value = true
    await work()
    isBusy.value = false
    poll()
  }

  try {
    load()
  } catch {} // `open` says so
  void restart(open)
  onScopeDispose(() => {
    stop()
    endActivity()
  })

  return {
    phase,
    message,
    isBusy,
    amount,
    canOpen,
    reopen: () => restart(open),
    check: () => restart(check),
    pause: stop,
    /** The page is in sight again, as after paying. */
    async resume(): Promise<void> {
      if (phase.value === 'success') return
      if (getCurrentUserId() !== userId) return show('closed', texts.otherUser)
      isActive = true
      await restart(check)
    },
  }
}
