import { useAction } from '@/core/page/useAction'
import { liveApi } from '@/live/service/liveApi'
import type { LiveQuota } from '@/live/service/studioRecords'
import { toastSuccess } from '@/platform/dialogs'

/** Buys one package at a time; `buying` is its id meanwhile. */
export function usePackagePurchase(onBought: (quota: LiveQuota) => unknown) {
  const { busy: buying, run } = useAction()
  const buy = (packageId: string) =>
    run(
      async () => {
        onBought(await liveApi.purchaseQualityPackage(packageId))
        void toastSuccess('购买成功')
      },
      { key: packageId, fallback: '购买失败' },
    )
  return { buying, buy }
}
