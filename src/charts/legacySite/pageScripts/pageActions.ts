import type { AddressRules } from '@/charts/legacySite/addressRules'
import type { LegacyDomains } from '@/charts/legacySite/settings'

/** What a document of the old site can ask for. All but a link ends in a "vexo://" address, which the host takes. */
export function createPageActions({ legacySiteDomains }: LegacyDomains, rules: AddressRules) {
  const isLegacyHost = (host: string) => legacySiteDomains.some((domain) => `.${host}`.endsWith(`.${domain}`))

  function trustedLegacyUrl(value: unknown): string {
    try {
      const { protocol, username, password, hostname, href } = new URL(String(value), location.href)
      return protocol === 'https:' && !username && !password && isLegacyHost(hostname) ? href : ''
    } catch {
      return ''
    }
  }

  function openTrustedLegacyUrl(value: unknown): void {
    const url = trustedLegacyUrl(value)
    if (url) location.assign(url)
  }

  const openVexoAction = (action: string) => location.assign(`vexo://${action}`)

  function safeShareText(value: unknown, longest: number): string {
    const secret = /https?:\/\/|(token|authorization|password|secret|signature|sign|key)\s*[:=]/i
    return typeof value === 'string' && !secret.test(value) ? value.slice(0, longest) : ''
  }

  function safeShareUrl(value: unknown, isImage: boolean): string {
    const url = rules.validateLegacyChartUrl(value, isImage)
    return url && new URL(url).href === url && !/my\.php/i.test(url.split('?')[0]) ? url : ''
  }

  function openLegacyShare(kind: 'page' | 'image' | 'save', fields: unknown): void {
    const { title, remark, path, shareImgUrl } = Object(fields)
    const payload = {
      kind,
      title: safeShareText(title, 80),
      text: safeShareText(remark, 300),
      url: safeShareUrl(path, false),
      imageUrl: safeShareUrl(shareImgUrl, true),
    }
    openVexoAction(`legacy-share?payload=${encodeURIComponent(JSON.stringify(payload))}`)
  }

  function openLegacyPayment(value: unknown): void {
    const tradeNo = String(value ?? '').trim()
    openVexoAction(/^[\w-]{1,128}$/.test(tradeNo) ? `legacy-payment?trade_no=${tradeNo}` : 'unsupported')
  }

  /** The old shell was given the address to open inside another one. */
  function openLegacyPayload(value: unknown): void {
    const inner = /[?&]url=([^&#]*)/.exec(String(value))
    if (!inner) return
    try {
      openTrustedLegacyUrl(decodeURIComponent(inner[1]))
    } catch {
      openTrustedLegacyUrl(value)
    }
  }

  function openNativeCompass(): void {
    window.__vexoLegacyCompassRequested = true
    openVexoAction('compass-start')
  }

  return {
    isLegacyHost,
    trustedLegacyUrl,
    openTrustedLegacyUrl,
    openVexoAction,
    openLegacyShare,
    openLegacyPayment,
    openLegacyPayload,
    openNativeCompass,
  }
}

export type PageActions = ReturnType<typeof createPageActions>
