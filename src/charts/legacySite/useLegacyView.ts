import { onBeforeUnmount, ref } from 'vue'
import type { ChildWebView } from '@/platform/childWebView/childWebView'
import { openChildWebView } from '@/platform/childWebView/openChildWebView'
import { createEvent } from '@/platform/events'
import { onPageHide, onPageShow } from '@/platform/pageStack/hooks'
import { isTrustedLegacyPageUrl } from './addressRules'
import { legacyNavigationBridgeScript, legacyPreloadScript } from './pageScripts/pageScripts'

/** The document that has asked for something. What comes late is for that document alone. */
export interface LegacyDocumentStamp {
  child: ChildWebView
  url: string
  isCurrent(): boolean
  /** It is current, and the page is in sight. */
  canProceed(): boolean
}

/** When the bridge is offered again, in ms: a web view may lose the signal that its document has loaded. */
const bridgeRetries = [250, 700, 1500, 3000, 5000, 8000, 12_000]

/** The web view with the old site, and the one way to speak to its documents. */
export function useLegacyView() {
  const state = ref<'closed' | 'loading' | 'shown' | 'failed'>('closed')
  /** An address that is not for the view: an action, or another app's. */
  const handedOver = createEvent<string>()
  const documentLeft = createEvent()
  let child: ChildWebView | undefined
  let documentVersion = 0
  let isVisible = true
  let timers: ReturnType<typeof setTimeout>[] = []

  /** False when the document is not of the old site, or the script could not run. */
  function evaluate(script: string): boolean {
    try {
      if (!child || !isTrustedLegacyPageUrl(child.getUrl())) return false
      child.evaluate(script)
      return true
    } catch {
      return false
    }
  }

  const injectLegacyNavigationBridge = () => evaluate(legacyNavigationBridgeScript)

  function leaveDocument(): void {
    documentVersion++
    documentLeft.emit()
  }

  function close(next: 'closed' | 'failed' = 'closed'): void {
    leaveDocument()
    for (const timer of timers) clearTimeout(timer)
    child?.close()
    child = undefined
    state.value = next
  }

  function open(url: string, place: HTMLElement): void {
    close()
    try {
      // A native view may still speak after it has been closed, when another has taken its place.
      const whileOpen = (listener: () => void) => () => child === opened && listener()
      const opened: ChildWebView = openChildWebView({
        url,
        place,
        title: '旧版排盘',
        preload: legacyPreloadScript,
        intercept(address) {
          const isOurs = /^(vexo|weixin|alipays|tel|mailto):/i.test(address)
          if (isOurs && child === opened) handedOver.emit(address)
          return isOurs
        },
        onLoading: whileOpen(() => {
          leaveDocument()
          injectLegacyNavigationBridge()
        }),
        onLoaded: whileOpen(() => {
          if (!injectLegacyNavigationBridge()) return
          opened.show()
          state.value = 'shown'
        }),
        onError: whileOpen(() => close('failed')),
      })
      child = opened
      state.value = 'loading'
      timers = bridgeRetries.map((delay) => setTimeout(injectLegacyNavigationBridge, delay))
    } catch {
      close('failed')
    }
  }

  /** None while the page is hidden, or the document is not of the old site. */
  function stampDocument(): LegacyDocumentStamp | undefined {
    const url = child?.getUrl() ?? ''
    if (!child || !isVisible || !isTrustedLegacyPageUrl(url)) return undefined
    const version = documentVersion
    const isCurrent = () => version === documentVersion && child?.getUrl() === url
    return { child, url, isCurrent, canProceed: () => isVisible && isCurrent() }
  }

  /** Calls a function of the document, if it has one of that name. */
  const call = (name: 'compassChange' | 'setLocation', ...numbers: number[]) =>
    isVisible && evaluate(`if (typeof window.${name} === 'function') window.${name}(${numbers.join()})`)

  /** False when there is no earlier document. */
  function goBack(): boolean {
    if (!child?.canGoBack()) return false
    child.goBack()
    return true
  }

  onPageShow(() => (isVisible = true))
  onPageHide(() => (isVisible = false))
  onBeforeUnmount(close)

  return { state, handedOver, documentLeft, open, close, goBack, stampDocument, evaluate, call }
}

export type LegacyView = ReturnType<typeof useLegacyView>
