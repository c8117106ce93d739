import type { LegacyView } from '@/charts/legacySite/useLegacyView'
import { alert, toast } from '@/platform/dialogs'
import { getLocation } from '@/platform/location'
import { onPageHide } from '@/platform/pageStack/hooks'

const refused = {
  title: '需要定位权限',
  message: '请在系统设置中允许“墨灯国学”使用位置后重试，也可在排盘表单中手动选择地点。',
}
const notFound = {
  title: '暂时无法取得位置',
  message: '请检查手机定位服务和网络后重试，也可在排盘表单中手动选择地点；这不表示您未授予定位权限。',
}

/** One position for the document that has asked, unless it or the page is left meanwhile. */
export function useLegacyLocation(view: LegacyView) {
  let generation = 0
  onPageHide(() => generation++)

  return async function sendLegacyLocation(): Promise<void> {
    const asker = view.stampDocument()
    if (!asker) return
    const own = ++generation
    const isAwaited = () => own === generation && asker.canProceed()
    try {
      const { latitude, longitude } = await getLocation()
      if (!isAwaited()) return
      const isOnEarth = Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180
      if (!isOnEarth || !view.call('setLocation', latitude, longitude))
        void toast('定位结果暂时无法传给排盘工具，请重试')
    } catch (error) {
      const isRefused = /permission|denied|auth deny|授权|权限/i.test((error as Error).message)
      if (isAwaited()) void alert(isRefused ? refused : notFound)
    }
  }
}
