import type { LegacyView } from '@/charts/legacySite/useLegacyView'
import { watchCompass } from '@/platform/compass'
import { alert } from '@/platform/dialogs'
import { onPageHide, onPageShow } from '@/platform/pageStack/hooks'

const firstReadingPatience = 8000

/** Tells the heading to the document that has asked for it, and rests while the page is hidden. */
export function useLegacyCompass(view: LegacyView) {
  let isWanted = false
  let stopWatching: (() => void) | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  function rest(): void {
    clearTimeout(timer)
    stopWatching?.()
  }

  function stopLegacyCompass(): void {
    isWanted = false
    rest()
  }

  function giveUp(): void {
    stopLegacyCompass()
    void alert({
      title: '罗盘暂不可用',
      message:
        '暂未收到有效方向数据，请返回后重试。若仍无响应，请更新应用或联系客服；这不表示您漏开了“方向权限”。',
    })
  }

  function startLegacyCompass(): void {
    stopLegacyCompass()
    if (!view.stampDocument()) return
    isWanted = true
    timer = setTimeout(giveUp, firstReadingPatience)
    stopWatching = watchCompass((heading) => {
      clearTimeout(timer)
      view.call('compassChange', heading)
    }, giveUp)
  }

  view.documentLeft.on(stopLegacyCompass)
  onPageHide(rest)
  onPageShow(() => isWanted && startLegacyCompass())
  return { startLegacyCompass, stopLegacyCompass }
}
