import { ref } from 'vue'
import { getClientConfig, isClientConfigFresh } from '@/core/config/clientConfig'
import { refreshClientConfig } from '@/core/config/configRefresh'
import { isRouteAllowed } from '@/core/config/gates'
import { navigate } from '@/core/navigation/navigation'
import { useTicket } from '@/core/page/useTicket'
import { toast } from '@/platform/dialogs'
import { onPageHide, onPageShow } from '@/platform/pageStack/hooks'

const checkoutPage = '/pkg-shop/checkout/index'

function isCheckoutOpen(): boolean {
  const { features, operations } = getClientConfig()
  return (
    features.shop_checkout === true && operations.shop_checkout === 'OPEN' && isRouteAllowed(checkoutPage)
  )
}

/** Opens the checkout once for each showing of the page, and only while the server takes orders. */
export function useCheckoutEntry() {
  const checkingCheckout = ref(false)
  const takeTicket = useTicket()
  let mayEnter = true

  onPageShow(() => {
    mayEnter = true
  })
  onPageHide(() => {
    takeTicket() // what is being checked is no longer wanted
    mayEnter = false
    checkingCheckout.value = false
  })

  /** `isUnchanged` says whether the person's choice still is what the query holds. */
  async function enterCheckout(query: string, isUnchanged: () => boolean): Promise<void> {
    if (!mayEnter || checkingCheckout.value) return
    const isValid = takeTicket()
    checkingCheckout.value = true
    await refreshClientConfig()
    checkingCheckout.value = false
    if (!isValid() || !isUnchanged()) return
    if (!isClientConfigFresh()) return void toast('暂时无法确认购买状态，请稍后重试')
    if (!isCheckoutOpen()) return void toast('当前功能暂不开放')
    mayEnter = false
    navigate(`${checkoutPage}?${query}`)
  }

  return { checkingCheckout, enterCheckout }
}
