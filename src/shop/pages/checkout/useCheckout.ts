import { reactive, ref, shallowRef } from 'vue'
import { awaitClientConfig } from '@/core/config/configRefresh'
import { failureText } from '@/core/server/apiAnswer'
import { getAccessToken, getAccountRevision } from '@/core/session/session'
import type { Address } from '@/orders/addresses/address'
import type { CreatedOrder } from '@/orders/serverOrder'
import { assertPayMethodAllowed, isMiniProgramPayAvailable, listPayMethodsOf } from '@/payments/payMethods'
import { confirm, toast } from '@/platform/dialogs'
import { onPageHide, onPageShow, onPageUnload } from '@/platform/pageStack/hooks'
import { getPlatform } from '@/platform/system'
import { withTabLock } from '@/platform/tabLock'
import { agreeOnPrices } from '@/shop/checkout/agreeOnPrices'
import { assertOrderable } from '@/shop/checkout/checkoutApi'
import {
  type CheckoutSelection,
  type ContentSource,
  findCheckoutKeyRecord,
  forgetCheckoutKeys,
  hasPendingCheckoutKeys,
  releaseCheckoutKeys,
  requireCheckoutAccount,
  reserveCheckoutKeys,
} from '@/shop/checkout/checkoutKeys'
import { assertAgreed, createOrders, toOrderInputs } from '@/shop/checkout/createOrders'
import type { CheckoutCoupon } from '@/shop/coupons/coupons'
import type { DraftOrder } from './useDraftOrder'

const pendingText = '已有订单或下单结果待确认，请先到我的订单核对。'
const accountText = '登录状态已变化，请重新打开结算页并核对我的订单'

/*
 * How far a submission has come, and what there is when it stops there, for whatever reason:
 *
 *   step        keys on the device   orders        how it goes on
 *   checking    none                 none          look at the new prices, submit again
 *   reserving   none                 none          the device is full: nothing was sent
 *   refused     removed              none          the server has said no to the first line, and why
 *   ordering    written              some or all   banner: look at the orders, then `resume` with the same keys or `letGo`
 *   releasing   written              all           the same
 *   paying      removed              all           the paying page; 去支付 for whoever has gone elsewhere meanwhile
 *
 * While keys are written, nothing else can be ordered on this device by this account. From reading the cart to removing
 * the keys, no other tab submits: it waits, and then finds the cart as this one has left it.
 */
export function useCheckout(
  draft: DraftOrder,
  pay: (orders: CreatedOrder[], method: string) => void,
  source?: ContentSource,
) {
  const isLoading = ref(true)
  const loadError = ref('')
  const isVerifying = ref(false)
  const verifyError = ref('')
  const isSubmitting = ref(false)
  const isPending = ref(hasPendingCheckoutKeys())
  /** The submission is through, and only the payment of these has not opened. */
  const ordered = shallowRef<CreatedOrder[]>()
  let method = ''
  let isOnTop = true

  onPageShow(() => {
    isOnTop = true
  })
  onPageUnload(() => {
    isOnTop = false
  })
  onPageHide(() => {
    isOnTop = false
    if (isLoading.value || isSubmitting.value || ordered.value) return
    isVerifying.value = false
    draft.forgetPrices()
  })

  // ---------- Looking at what there is to order ----------

  async function load(): Promise<void> {
    if (ordered.value) return
    isLoading.value = true
    loadError.value = ''
    verifyError.value = ''
    isPending.value = hasPendingCheckoutKeys()
    try {
      const [isRead] = await Promise.all([draft.read(), findMethod()])
      if (!isRead) return
      if (!draft.lines.length) loadError.value = '没有可结算的商品，请返回重新选择'
    } catch (error) {
      // What is missing may be missing because it has been ordered.
      loadError.value = isPending.value ? pendingText : failureText(error, '加载失败')
    } finally {
      isLoading.value = false
    }
    await draft.estimate()
  }

  async function findMethod(): Promise<void> {
    method = listPayMethodsOf(getPlatform(), await isMiniProgramPayAvailable())[0]?.id ?? ''
  }

  /** Each time the page shows: prices, stock and addresses may have changed. */
  async function verify(): Promise<void> {
    if (!isLoading.value && !isVerifying.value && !isSubmitting.value && !ordered.value) await recheck()
  }

  /** Resolves whether the draft is fresh, and may be ordered. */
  async function recheck(): Promise<boolean> {
    isPending.value = hasPendingCheckoutKeys()
    verifyError.value = isPending.value ? pendingText : ''
    if (isPending.value) return false
    isVerifying.value = true
    try {
      if (!(await draft.read())) return false
    } catch (error) {
      verifyError.value = failureText(error, '商品与价格核对失败，请重试')
      return false
    } finally {
      isVerifying.value = false
    }
    return draft.estimate()
  }

  /** Why nothing can be chosen now; empty when it can. */
  function findChoiceRefusal(): string {
    if (isSubmitting.value) return '订单提交中，请稍候'
    if (hasPendingCheckoutKeys()) return '上次下单结果待确认，请先到我的订单核对'
    return ordered.value ? '已有订单生成，请先完成当前订单' : ''
  }

  function choose(choice: { address: Address } | { coupon: CheckoutCoupon | undefined }): boolean {
    const refusal = findChoiceRefusal()
    if (refusal) {
      void toast(refusal)
      return false
    }
    if ('address' in choice) draft.address = choice.address
    else draft.coupon = choice.coupon
    void draft.estimate()
    return true
  }

  // ---------- Ordering ----------

  /** Busy from the tap to the end. The work calls `assertAccount` after each wait: somebody else may have signed in. */
  async function run(work: (assertAccount: () => void) => Promise<void>): Promise<void> {
    if (isSubmitting.value) return
    isSubmitting.value = true
    const revision = getAccountRevision()
    try {
      const account = requireCheckoutAccount()
      await work(() => {
        const isSame =
          getAccessToken() && revision === getAccountRevision() && account === requireCheckoutAccount()
        if (!isSame) throw new Error(accountText)
      })
    } catch (error) {
      const message = revision === getAccountRevision() ? failureText(error, '下单失败，请重试') : accountText
      isPending.value = hasPendingCheckoutKeys()
      if (message === accountText) verifyError.value = accountText
      else if (!isPending.value && verifyError.value === pendingText) await load()
      void toast(message)
    } finally {
      isSubmitting.value = false
    }
  }

  async function submit(): Promise<void> {
    if (isSubmitting.value) return
    if (ordered.value) return pay(ordered.value, method)
    const refusal = findSubmitRefusal()
    if (refusal) return void toast(refusal)
    const shown = { content: draft.describe(), quote: JSON.stringify(draft.quote) }
    await run((assertAccount) =>
      inTurn(async () => {
        assertAccount()
        const isFresh = await recheck()
        assertAccount()
        if (isFresh) await order(shown, assertAccount)
        else if (isPending.value) throw new Error(pendingText)
      }),
    )
  }

  function findSubmitRefusal(): string {
    if (isVerifying.value) return '商品与价格核对中，请稍候'
    if (verifyError.value) return isPending.value ? verifyError.value : '请先核对商品与价格'
    if (!draft.lines.length) return '没有可结算的商品'
    return draft.address ? '' : '请选择收货地址'
  }

  async function order(shown: { content: string; quote?: string }, assertAccount: () => void): Promise<void> {
    if (draft.describe() !== shown.content) throw new Error('商品、价格或优惠已变化，请核对后再提交')
    const amounts = draft.lineQuotes?.map(({ payableAmount }) => payableAmount)
    if (!amounts) throw new Error(draft.refusal || '价格与运费核算失败，请重试')
    if (JSON.stringify(draft.quote) !== shown.quote) throw new Error('价格或运费已更新，请核对后再提交')
    const selection = draft.select()
    await assertMethod()
    await awaitClientConfig()
    assertAccount()
    toOrderInputs(selection).forEach(assertOrderable)

    const keys = reserveCheckoutKeys(JSON.stringify(selection), amounts.length, { amounts, source })
    const accept = (created: CreatedOrder, index: number) => {
      assertAccount()
      if (created.status !== 'PENDING' && created.status !== 'PAID')
        throw new Error('原订单状态已变化，请到我的订单核对后再结算')
      assertAgreed(created, amounts[index])
    }
    finish(keys, await createOrders(selection, keys, accept, source))
  }

  async function assertMethod(): Promise<void> {
    if (!method) throw new Error('请选择当前已开通的付款方式')
    assertPayMethodAllowed(getPlatform(), method)
    if (method === 'wechat' && !(await isMiniProgramPayAvailable()))
      throw new Error('微信小程序支付入口已隐藏，请选择其他付款方式')
  }

  function finish(keys: string[], orders: CreatedOrder[]): void {
    if (!releaseCheckoutKeys(keys)) throw new Error('下单记录仍待确认，请到我的订单核对')
    isPending.value = false
    verifyError.value = ''
    const open = orders.filter(({ status }) => status === 'PENDING')
    ordered.value = open.length ? open : orders.slice(0, 1)
    if (!isOnTop) return void toast('订单已生成，可在“我的订单”中付款')
    if (orders.length > 1) void toast(`已创建${orders.length}笔订单，先支付第一笔`)
    pay(ordered.value, method)
  }

  // ---------- After an interrupted submission ----------

  /** Sends the same orders under the same keys: those that exist come back, those that are missing are made. */
  const resume = () =>
    run(async (assertAccount) => {
      const record = findCheckoutKeyRecord()?.record
      if (!record) return load()
      const { keys, amounts: seen } = record
      const selection: CheckoutSelection = JSON.parse(record.selection)
      await findMethod()
      await assertMethod()
      const agreed = await agreeOnPrices(selection, seen) // other tabs do not wait for a person to answer
      if (!agreed) return
      await inTurn(async () => {
        assertAccount()
        if (findCheckoutKeyRecord()?.record.keys[0] !== keys[0]) return load() // another tab has settled it
        const accept = (created: CreatedOrder, index: number) => {
          assertAccount()
          if (created.status === 'PENDING') assertAgreed(created, seen?.[index], agreed[index])
        }
        const orders = await createOrders(selection, keys, accept, record.source)
        const open = orders.filter(({ status }) => status === 'PENDING')
        if (open.length) return finish(keys, open)
        releaseCheckoutKeys(keys)
        void toast('上次的订单已处理完毕')
        await load()
      })
    })

  /** The person has looked at their orders and wants to begin anew. */
  async function letGo(): Promise<void> {
    const isSure = await confirm({
      title: '不再继续上次的提交',
      message: '已经生成的订单仍在“我的订单”里，可以付款或取消。确认后可重新结算。',
      confirmText: '重新结算',
    })
    if (!isSure) return
    await run(async (assertAccount) => {
      await inTurn(async () => {
        assertAccount()
        forgetCheckoutKeys()
      })
      await load()
    })
  }

  return reactive({
    isLoading,
    loadError,
    isVerifying,
    verifyError,
    isSubmitting,
    isPending,
    ordered,
    load,
    verify,
    choose,
    submit,
    resume,
    letGo,
  })
}

const inTurn = (work: () => Promise<void>) => withTabLock(`checkout:${requireCheckoutAccount()}`, work)
