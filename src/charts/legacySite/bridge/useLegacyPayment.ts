import type { LegacyDocumentStamp, LegacyView } from '@/charts/legacySite/useLegacyView'
import { longToast, toast, withLoadingMask } from '@/platform/dialogs'
import { onPageHide, onPageShow } from '@/platform/pageStack/hooks'
import { LegacyPaymentError, legacyPaymentTexts, type PaymentOutcome, payLegacyTrade } from './legacyTrade'

const outcomeTexts: Record<PaymentOutcome, string> = {
  cancelled: '已取消支付，可在旧排盘订单中继续查看',
  submitted: '已返回排盘，正在由旧系统确认支付结果',
  unconfirmed: '支付结果尚未确认，请在旧排盘订单中查看',
}

const refreshOrder = 'try { window.resumeUpdate() } catch (error) { location.reload() }'

/** Pays a trade of the old site, and has its document look at the order again once the person is back. */
export function useLegacyPayment(view: LegacyView) {
  let isPaying = false
  let hideMask = () => {}
  let pendingLegacyPaymentResult: { asker: LegacyDocumentStamp; outcome: PaymentOutcome } | undefined

  function deliverLegacyPaymentResult(): void {
    if (!pendingLegacyPaymentResult?.asker.canProceed()) return
    void longToast(outcomeTexts[pendingLegacyPaymentResult.outcome])
    pendingLegacyPaymentResult = undefined
    view.evaluate(refreshOrder)
  }

  onPageShow(deliverLegacyPaymentResult)
  onPageHide(() => hideMask())
  view.documentLeft.on(() => hideMask())

  return async function handleLegacyPaymentAction(url: string): Promise<void> {
    const asker = view.stampDocument()
    if (isPaying || !asker) return
    const tradeNo = /^vexo:\/\/legacy-payment\?trade_no=([\w-]{1,128})$/.exec(url)?.[1]
    if (!tradeNo) return toast(legacyPaymentTexts.INVALID_ORDER)

    isPaying = true
    void withLoadingMask(new Promise<void>((hide) => (hideMask = hide)), '正在准备旧排盘支付')
    try {
      const outcome = await payLegacyTrade(tradeNo, {
        canProceed: asker.canProceed,
        beforeNativePay: hideMask,
      })
      pendingLegacyPaymentResult = { asker, outcome }
      deliverLegacyPaymentResult()
    } catch (error) {
      const text =
        error instanceof LegacyPaymentError ? error.message : '旧排盘支付暂不可用，请稍后在订单页重试'
      if (asker.canProceed()) void longToast(text)
    } finally {
      hideMask()
      isPaying = false
    }
  }
}
