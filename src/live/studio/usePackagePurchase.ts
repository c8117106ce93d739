import { useAction } from '@/core/page/useAction'
import { liveApi } from '@/live/service/liveApi'
import { isPackageUnsettled } from '@/live/service/studioCalls'
import type { LiveQuota } from '@/live/service/studioRecords'
import { toast, toastSuccess } from '@/platform/dialogs'

const sumMinutes = ({ hdMinutes, uhdMinutes }: LiveQuota) => hdMinutes + uhdMinutes

/** Buys one package at a time; `buying` is its id meanwhile. */
export function usePackagePurchase(onBought: (quota: LiveQuota) => unknown) {
  const { busy: buying, run } = useAction()
  const buy = (packageId: string) =>
    run(
      async () => {
        // After a lost answer this tap may only learn of that purchase, and add nothing.
        const before = isPackageUnsettled(packageId) ? await liveApi.getQuota() : undefined
        const quota = await liveApi.purchaseQualityPackage(packageId)
        onBought(quota)
        if (before && sumMinutes(quota) <= sumMinutes(before)) void toast('上次购买已到账，本次未扣费')
        else void toastSuccess('购买成功')
      },
      { key: packageId, fallback: '购买失败' },
    )
  return { buying, buy }
}
