import { computed, reactive, ref, shallowRef } from 'vue'
import { toCents } from '@/core/format'
import { useTicket } from '@/core/page/useTicket'
import { getAccessToken, getAccountRevision } from '@/core/session/session'
import type { Address } from '@/orders/addresses/address'
import type { CreatedOrder } from '@/orders/serverOrder'
import {
  assertPayMethodAllowed,
  isMiniProgramPayAvailable,
  listPayMethodsOf,
  type PayMethodOption,
} from '@/payments/payMethods'
import { confirm, toast } from '@/platform/dialogs'
import { getPlatform } from '@/platform/system'
import {
  type CheckoutLine,
  type CheckoutQuery,
  type CheckoutQuote,
  sumLines,
  sumQuotes,
} from '@/shop/checkout/checkout'
import {
  type CheckoutSelection,
  findCheckoutKeyRecord,
  forgetCheckoutKeys,
  hasPendingCheckoutKeys,
  releaseCheckoutKeys,
  requireCheckoutAccount,
  reserveCheckoutKeys,
} from '@/shop/checkout/checkoutKeys'
import {
  type ContentSource,
  createOrders,
  describeSelection,
  toOrderInputs,
} from '@/shop/checkout/createOrders'
import type { CheckoutCoupon } from '@/shop/coupons/coupons'
import { shopApi } from '@/shop/shopApi'

const pendingText = '已有订单或下单结果待确认，请先到我的订单核对。'
const accountText = '登录状态已变化，请重新打开结算页并核对我的订单'

/*
 * How far a submission has come, and what there is when it stops there, for whatever reason:
 *
 *   step        keys on the device   orders        how it goes on
 *   checking    none                 none          look at the new prices, submit again
 *   reserving   none                 none          the device is full: nothing was sent
 *   ordering    written              some or all   banner: look at the orders, then `resume` with the same keys or `letGo`
 *   releasing   written              all           the same
 *   paying      removed              all           the paying page
 *
 * While keys are written, nothing else can be ordered on this device by this account.
 */
export function useCheckout(
  what: CheckoutQuery,
  pay: (order: CreatedOrder, method: string) => void,
  source?: ContentSource,
) {
  const lines = shallowRef<CheckoutLine[]>([])
  const addresses = shallowRef<Address[]>([])
  const coupons = shallowRef<CheckoutCoupon[]>([])
  const payMethods = shallowRef<PayMethodOption[]>([])
  const address = shallowRef<Address>()
  const coupon = shallowRef<CheckoutCoupon>()
  const method = ref('')
  const lineQuotes = shallowRef<CheckoutQuote[]>()

  const isLoading = ref(true)
  const loadError = ref('')
  const isVerifying = ref(false)
  const verifyError = ref('')
  const isEstimating = ref(false)
  const isSubmitting = ref(false)
  const isPending = ref(hasPendingCheckoutKeys())
  /** The submission is through, and only its payment did not open. */
  let ordered: CreatedOrder | undefined

  const quote = computed(() => lineQuotes.value && sumQuotes(lineQuotes.value))
  const goodsAmount = computed(() => quote.value?.goodsAmount ?? sumLines(lines.value))

  const takeReadTicket = useTicket()
  const takeEstimateTicket = useTicket()

  // ---------- What there is to order, and what it costs ----------

  /** Takes the newest state from the server, and keeps the person's choices as far as they still exist. */
  async function read(): Promise<boolean> {
    const isValid = takeReadTicket()
    takeEstimateTicket()
    lineQuotes.value = undefined
    const data = await shopApi.getCheckout(what)
    if (!isValid()) return false
    lines.value = data.items
    addresses.value = data.addresses
    coupons.value = data.coupons
    coupon.value = data.coupons.find(({ id }) => id === coupon.value?.id)
    address.value =
      data.addresses.find(({ id }) => id === address.value?.id) ??
      data.addresses.find(({ isDefault }) => isDefault) ??
      data.addresses[0]
    return true
  }

  async function load(): Promise<void> {
    isLoading.value = true
    loadError.value = ''
    isPending.value = hasPendingCheckoutKeys()
    try {
      const [isRead, isWechatOpen] = await Promise.all([read(), isMiniProgramPayAvailable()])
      if (!isRead) return
      payMethods.value = listPayMethodsOf(getPlatform(), isWechatOpen)
      method.value = payMethods.value[0]?.id ?? ''
      if (!lines.value.length) loadError.value = '没有可结算的商品，请返回重新选择'
    } catch (error) {
      loadError.value = (error as Error).message || '加载失败'
    } finally {
      isLoading.value = false
    }
    await estimate()
  }

  async function estimate(): Promise<void> {
    const isValid = takeEstimateTicket()
    lineQuotes.value = undefined
    isEstimating.value = Boolean(lines.value.length && address.value)
    if (!isEstimating.value) return
    try {
      const quotes: CheckoutQuote[] = []
      for (const input of toOrderInputs(select())) {
        quotes.push(await shopApi.estimateOrder(input))
        if (!isValid()) return
      }
      lineQuotes.value = quotes
    } catch {} // the page says that there is no price, and the submission asks again
    if (isValid()) isEstimating.value = false
  }

  const select = (): CheckoutSelection =>
    describeSelection(lines.value, address.value?.id ?? '', coupon.value?.id)

  /** Each time the page shows: prices, stock and addresses may have changed. */
  async function verify(): Promise<boolean> {
    if (isLoading.value || isVerifying.value || isSubmitting.value) return false
    isPending.value = hasPendingCheckoutKeys()
    verifyError.value = isPending.value ? pendingText : ''
    if (isPending.value) return false
    isVerifying.value = true
    try {
      if (!(await read())) return false
    } catch (error) {
      verifyError.value = (error as Error).message || '商品与价格核对失败，请重试'
      return false
    } finally {
      isVerifying.value = false
    }
    await estimate()
    return true
  }

  /** The page is out of sight: what is still being asked for is no longer wanted. */
  function pause(): void {
    if (isSubmitting.value) return
    takeReadTicket()
    takeEstimateTicket()
    isVerifying.value = false
    isEstimating.value = false
    lineQuotes.value = undefined
  }

  /** Why nothing can be chosen now; empty when it can. */
  function findChoiceRefusal(): string {
    if (isSubmitting.value) return '订单提交中，请稍候'
    if (hasPendingCheckoutKeys()) return '上次下单结果待确认，请先到我的订单核对'
    return ordered ? '已有订单生成，请先完成当前订单' : ''
  }

  function choose(choice: { address: Address } | { coupon: CheckoutCoupon | undefined }): boolean {
    const refusal = findChoiceRefusal()
    if (refusal) {
      void toast(refusal)
      return false
    }
    if ('address' in choice) address.value = choice.address
    else coupon.value = choice.coupon
    void estimate()
    return true
  }

  // ---------- Ordering ----------

  /** Everything that the person has agreed to by pressing the button. */
  const describe = () =>
    JSON.stringify([
      lines.value.map(({ productId, skuId, skuName, quantity, price }) => [
        productId,
        skuId,
        skuName,
        quantity,
        price,
      ]),
      address.value,
      coupon.value?.id,
    ])

  /** Throws once the one who pressed the button is no longer signed in. */
  function watchAccount(): () => void {
    const account = requireCheckoutAccount()
    const revision = getAccountRevision()
    return () => {
      const isSame =
        getAccessToken() && revision === getAccountRevision() && account === requireCheckoutAccount()
      if (!isSame) throw new Error(accountText)
    }
  }

  async function submit(): Promise<void> {
    if (isSubmitting.value) return
    if (ordered) return pay(ordered, method.value)
    const refusal = findSubmitRefusal()
    if (refusal) return void toast(refusal)
    const shown = { content: describe(), quote: JSON.stringify(quote.value) }
    const revision = getAccountRevision()
    const isVerified = await verify()
    if (revision !== getAccountRevision()) return fail(new Error(accountText))
    if (!isVerified) return
    isSubmitting.value = true
    try {
      await order(shown)
    } catch (error) {
      fail(revision === getAccountRevision() ? (error as Error) : new Error(accountText))
    } finally {
      isSubmitting.value = false
    }
  }

  function findSubmitRefusal(): string {
    if (isVerifying.value) return '商品与价格核对中，请稍候'
    if (verifyError.value) return '请先核对商品与价格'
    if (!lines.value.length) return '没有可结算的商品'
    return address.value ? '' : '请选择收货地址'
  }

  function fail({ message }: Error): void {
    isPending.value = hasPendingCheckoutKeys()
    if (message === accountText) verifyError.value = accountText
    void toast(message || '下单失败，请重试')
  }

  async function order(shown: { content: string; quote?: string }): Promise<void> {
    const assertAccount = watchAccount()
    if (describe() !== shown.content) throw new Error('商品、价格或优惠已变化，请核对后再提交')
    const quotes = lineQuotes.value
    if (!quotes) throw new Error('价格与运费核算失败，请重试')
    if (JSON.stringify(quote.value) !== shown.quote) throw new Error('价格或运费已更新，请核对后再提交')
    await assertMethod()
    assertAccount()

    const selection = select()
    const keys = reserveCheckoutKeys(JSON.stringify(selection), lines.value.length)
    const accept = ({ status, amount }: CreatedOrder, index: number) => {
      assertAccount()
      if (status !== 'PENDING' && status !== 'PAID')
        throw new Error('原订单状态已变化，请到我的订单核对后再结算')
      if (toCents(amount) !== toCents(quotes[index].payableAmount))
        throw new Error('订单金额与确认报价不一致，请到我的订单核对')
    }
    const orders = await createOrders(selection, keys, accept, source)
    finish(keys, orders)
  }

  async function assertMethod(): Promise<void> {
    assertPayMethodAllowed(getPlatform(), method.value)
    if (!payMethods.value.some(({ id }) => id === method.value)) throw new Error('请选择当前已开通的付款方式')
    if (method.value === 'wechat' && !(await isMiniProgramPayAvailable()))
      throw new Error('微信小程序支付入口已隐藏，请选择其他付款方式')
  }

  function finish(keys: string[], orders: CreatedOrder[]): void {
    if (!releaseCheckoutKeys(keys)) throw new Error('下单记录仍待确认，请到我的订单核对')
    isPending.value = false
    verifyError.value = ''
    ordered = orders.find(({ status }) => status === 'PENDING') ?? orders[0]
    if (orders.length > 1) void toast(`已创建${orders.length}笔订单，先支付第一笔`)
    pay(ordered, method.value)
  }

  // ---------- After an interrupted submission ----------

  /** Sends the same orders under the same keys: those that exist come back, those that are missing are made. */
  async function resume(): Promise<void> {
    if (isSubmitting.value) return
    isSubmitting.value = true
    const revision = getAccountRevision()
    try {
      const assertAccount = watchAccount()
      const found = findCheckoutKeyRecord()
      if (!found) return await reload()
      const { selection, keys } = found.record
      const orders = await createOrders(JSON.parse(selection), keys, assertAccount)
      const open = orders.filter(({ status }) => status === 'PENDING')
      if (open.length) return finish(keys, open)
      releaseCheckoutKeys(keys)
      void toast('上次的订单已处理完毕')
      await reload()
    } catch (error) {
      fail(revision === getAccountRevision() ? (error as Error) : new Error(accountText))
    } finally {
      isSubmitting.value = false
    }
  }

  /** The person has looked at their orders and wants to begin anew. */
  async function letGo(): Promise<void> {
    const isSure = await confirm({
      title: '不再继续上次的提交',
      message: '已经生成的订单仍在“我的订单”里，可以付款或取消。确认后可重新结算。',
      confirmText: '重新结算',
    })
    if (!isSure) return
    try {
      forgetCheckoutKeys()
      await reload()
    } catch (error) {
      fail(error as Error)
    }
  }

  async function reload(): Promise<void> {
    verifyError.value = ''
    await load()
  }

  return reactive({
    lines,
    addresses,
    coupons,
    payMethods,
    address,
    coupon,
    quote,
    goodsAmount,
    isLoading,
    loadError,
    isVerifying,
    verifyError,
    isEstimating,
    isSubmitting,
    isPending,
    load,
    verify,
    pause,
    choose,
    submit,
    resume,
    letGo,
  })
}
