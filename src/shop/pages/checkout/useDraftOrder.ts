import { computed, reactive, ref, shallowRef } from 'vue'
import { useTicket } from '@/core/page/useTicket'
import { isRefusal } from '@/core/server/apiAnswer'
import type { Address } from '@/orders/addresses/address'
import {
  type CheckoutLine,
  type CheckoutQuery,
  type CheckoutQuote,
  sumLines,
  sumQuotes,
} from '@/shop/checkout/checkout'
import type { CheckoutSelection } from '@/shop/checkout/checkoutKeys'
import { describeSelection, toOrderInputs } from '@/shop/checkout/createOrders'
import type { CheckoutCoupon } from '@/shop/coupons/coupons'
import { shopApi } from '@/shop/shopApi'

/**
 * What there is to order, what the person has chosen for it, and what the server makes that cost. `before` is what they had
 * chosen before a reload.
 */
export function useDraftOrder(what: CheckoutQuery, before: Partial<CheckoutSelection> = {}) {
  const lines = shallowRef<CheckoutLine[]>([])
  const addresses = shallowRef<Address[]>([])
  const coupons = shallowRef<CheckoutCoupon[]>([])
  const address = shallowRef<Address>()
  const coupon = shallowRef<CheckoutCoupon>()
  const lineQuotes = shallowRef<CheckoutQuote[]>()
  const isEstimating = ref(false)
  /** Why the server names no price, such as too little stock. */
  const refusal = ref('')

  const quote = computed(() => lineQuotes.value && sumQuotes(lineQuotes.value))
  const goodsAmount = computed(() => quote.value?.goodsAmount ?? sumLines(lines.value))

  const takeReadTicket = useTicket()
  const takeEstimateTicket = useTicket()

  /** Takes the newest state from the server, and keeps the person's choices as far as they still exist. */
  async function read(): Promise<boolean> {
    const isValid = takeReadTicket()
    takeEstimateTicket()
    lineQuotes.value = undefined
    const data = await shopApi.getCheckout(what)
    if (!isValid()) return false
    const chosen = lines.value.length ? select() : before
    lines.value = data.items
    addresses.value = data.addresses
    coupons.value = data.coupons
    coupon.value = data.coupons.find(({ id }) => id === chosen.couponId)
    address.value =
      data.addresses.find(({ id }) => id === chosen.addressId) ??
      data.addresses.find(({ isDefault }) => isDefault) ??
      data.addresses[0]
    return true
  }

  const select = (): CheckoutSelection =>
    describeSelection(lines.value, address.value?.id ?? '', coupon.value?.id)

  /** Resolves false when it was overtaken. */
  async function estimate(): Promise<boolean> {
    const isValid = takeEstimateTicket()
    lineQuotes.value = undefined
    refusal.value = ''
    isEstimating.value = Boolean(lines.value.length && address.value)
    if (!isEstimating.value) return true
    try {
      const quotes: CheckoutQuote[] = []
      for (const input of toOrderInputs(select())) {
        quotes.push(await shopApi.estimateOrder(input))
        if (!isValid()) return false
      }
      lineQuotes.value = quotes
    } catch (error) {
      if (!isValid()) return false
      if (isRefusal(error)) refusal.value = error.message
    }
    isEstimating.value = false
    return true
  }

  /** What is still being asked for is no longer wanted. */
  function forgetPrices(): void {
    takeReadTicket()
    takeEstimateTicket()
    isEstimating.value = false
    lineQuotes.value = undefined
  }

  /** Beside the quote, all that the person agrees to by pressing the button. */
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

  return reactive({
    lines,
    addresses,
    coupons,
    address,
    coupon,
    lineQuotes,
    quote,
    goodsAmount,
    isEstimating,
    refusal,
    read,
    estimate,
    forgetPrices,
    select,
    describe,
  })
}

export type DraftOrder = ReturnType<typeof useDraftOrder>
