import { createAddressRules } from '@/charts/legacySite/addressRules'
import { legacyDomains } from '@/charts/legacySite/settings'
import { installButtons } from './buttons'
import { footerAnchor } from './footer'
import { installGuards } from './guards'
import { installOldShell } from './oldShell'
import { createPageActions } from './pageActions'

// The functions of this folder run inside the old site's documents, to which they travel as their own text. So each
// uses only its parameters and the document's globals, and the files import nothing of one another but types.

declare global {
  interface Window {
    __vexoLegacyNavigationPreloadInstalled?: boolean
    __vexoLegacyNavigationBridgeInstalled?: boolean
    __vexoLegacyCompassRequested?: boolean
    compassChange?: unknown
    webviewJS?: object
    webUni?: object
    webkit?: { messageHandlers?: Record<string, object> }
  }
}

const parts = {
  createAddressRules,
  createPageActions,
  installOldShell,
  installGuards,
  installButtons,
  footerAnchor,
}

type PageScript = (kit: typeof parts, domains: typeof legacyDomains) => void

const preload: PageScript = (kit, domains) => {
  const actions = kit.createPageActions(domains, kit.createAddressRules(domains))
  if (!actions.isLegacyHost(location.hostname) || window.__vexoLegacyNavigationPreloadInstalled) return
  window.__vexoLegacyNavigationPreloadInstalled = true
  const retarget = kit.installGuards(actions)
  function normalizeTargets(): void {
    retarget()
    kit.installOldShell(actions)
  }
  normalizeTargets()
  document.addEventListener('DOMContentLoaded', normalizeTargets)
  new MutationObserver(normalizeTargets).observe(document, { childList: true, subtree: true })
}

const bridge: PageScript = (kit, domains) => {
  if (window.__vexoLegacyNavigationBridgeInstalled) return
  window.__vexoLegacyNavigationBridgeInstalled = true
  const actions = kit.createPageActions(domains, kit.createAddressRules(domains))
  kit.installOldShell(actions)
  // With two sets of guards one swipe would go back twice.
  const retarget = window.__vexoLegacyNavigationPreloadInstalled ? undefined : kit.installGuards(actions)
  function normalize(): void {
    if (!window.__vexoLegacyCompassRequested && typeof window.compassChange === 'function')
      actions.openNativeCompass()
    retarget?.()
  }
  normalize()
  new MutationObserver(normalize).observe(document, { childList: true, subtree: true })

  const toolList = `https://www.${domains.legacySiteDomains[0]}/guide.php?mod=index&act=vexo`
  const addButtons = () => kit.installButtons(actions, kit.footerAnchor, toolList)
  if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', addButtons)
  else addButtons()
}

function toText(script: PageScript): string {
  const kit = Object.entries(parts).map(([name, part]) => `${name}: ${part}`)
  return `(${script})({${kit.join()}}, ${JSON.stringify(legacyDomains)})`
}

/** Runs before a document's own scripts, which may call the old shell at once. */
export const legacyPreloadScript = toText(preload)
/** Does the same for a document that the preload has missed, and adds the buttons and the compass. */
export const legacyNavigationBridgeScript = toText(bridge)
