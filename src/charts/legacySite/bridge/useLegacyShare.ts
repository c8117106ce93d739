import { cancelPendingShare, LegacyShareError } from '@/charts/legacySite/sharing/shareCall'
import { shareLegacyContent } from '@/charts/legacySite/sharing/shareLegacyContent'
import { chooseSharedUrl, parseLegacySharePayload } from '@/charts/legacySite/sharing/sharePayload'
import type { LegacyView } from '@/charts/legacySite/useLegacyView'
import { longToast, toast } from '@/platform/dialogs'
import { onPageShow } from '@/platform/pageStack/hooks'

export function useLegacyShare(view: LegacyView) {
  let isSharing = false
  // WeChat does not always say how a share has ended. Whoever is back has ended it.
  onPageShow(() => isSharing && cancelPendingShare())

  return async function handleLegacyShareAction(url: string): Promise<void> {
    const asker = view.stampDocument()
    if (isSharing || !asker) return
    const payload = parseLegacySharePayload(url)
    if (!payload) return toast('分享内容无效，请返回排盘页面重新生成')

    isSharing = true
    try {
      const outcome = await shareLegacyContent(
        { ...payload, url: chooseSharedUrl(asker.url, payload.url) },
        asker,
      )
      if (outcome === 'saved' && asker.canProceed()) void toast('海报已保存到相册')
    } catch (error) {
      const text = error instanceof LegacyShareError ? error.message : '分享暂不可用，请稍后重试'
      if (asker.canProceed()) void longToast(text)
    } finally {
      isSharing = false
    }
  }
}
