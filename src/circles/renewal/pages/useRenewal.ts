import { computed, reactive, ref } from 'vue'
import { listPlans } from '@/circles/renewal/renewal'
import { createRenewalOrder, fetchRenewQuote } from '@/circles/renewal/renewalApi'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { useTicket } from '@/core/page/useTicket'
import { useAccountChange } from '@/core/session/useAccountChange'
import { confirmAmount } from '@/payments/confirmAmount'
import { openPaying } from '@/payments/openPaying'
import { listPayMethodsOf } from '@/payments/payMethods'
import { toast } from '@/platform/dialogs'
import { getPlatform } from '@/platform/system'

export type Renewal = ReturnType<typeof useRenewal>

interface RenewedMembership {
  /** What a year of the circle costs; nothing while there is none to renew here. */
  getPrice(): number | undefined
  /** Whether it now ends on another day than the page has shown; the page then shows the new one. */
  hasMoved(): Promise<boolean>
}

export function useRenewal(circleId: string, { getPrice, hasMoved }: RenewedMembership) {
  const readQuote = async () => (getPrice() === undefined ? null : fetchRenewQuote(circleId))
  const quote = usePageContent(readQuote, undefined, { filters: getPrice })
  const plans = computed(() => listPlans(getPrice() ?? 0, quote.value))
  const years = ref(1)
  const plan = computed(() => plans.value.find((one) => one.years === years.value) ?? plans.value[0])
  const methods = listPayMethodsOf(getPlatform(), true)
  const method = ref(methods[0].id)

  /** Once there is an order, it fixes plan, method and amount; a later tap only leads to its payment again. */
  const pendingOrder = ref<Parameters<typeof openPaying>[0]>()
  useAccountChange(() => (pendingOrder.value = undefined))
  const { busy, run } = useAction()
  const isFixed = computed(() => busy.value !== false || Boolean(pendingOrder.value))
  const takeTicket = useTicket()

  async function order(): Promise<void> {
    const isValid = takeTicket()
    const shown = plan.value.price
    const { orderId, priceYuan } = await createRenewalOrder(circleId, method.value, years.value)
    // Paid late or in another tab, this order would buy one more year. Asked only now: ordering makes a late payment known.
    if (isValid() && (await hasMoved())) {
      void quote.load()
      return toast('会员有效期已更新，请确认是否还要续费')
    }
    const amount = priceYuan ?? shown
    if (isValid() && (await confirmAmount(shown, amount)) && isValid())
      pendingOrder.value = { orderId, amount, method: method.value }
  }

  async function orderAndPay(): Promise<void> {
    if (!pendingOrder.value) await order()
    if (pendingOrder.value) openPaying(pendingOrder.value, { replace: true })
  }

  return reactive({
    plans,
    plan,
    methods,
    method,
    choosePlan(chosen: number) {
      if (!isFixed.value) years.value = chosen
    },
    chooseMethod(chosen: typeof method.value) {
      if (!isFixed.value) method.value = chosen
    },
    isBusy: computed(() => busy.value !== false),
    isFixed,
    action: computed(() => {
      if (busy.value) return '正在准备支付…'
      return pendingOrder.value ? '继续支付' : plan.value.name
    }),
    pay: () => run(orderAndPay, { fallback: '续费失败，请重试' }),
  })
}
