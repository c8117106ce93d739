import { type LegacyDomains, legacyDomains } from './settings'

/** Its text also runs inside the old site's documents, so it uses nothing from outside itself. */
export function createAddressRules({ legacySiteDomains, legacyPaymentDomain }: LegacyDomains) {
  const shareHosts = [...legacySiteDomains, legacyPaymentDomain].filter(Boolean)
  const privatePath = /vexoApp|login|oauth|callback|payment|token|auth|member|order|trade|\/my\.php/i
  const plainKey = /^(id|aid|cid|tid|shareId|type|mod|act|m|c|a|page)$/
  const optionKey = /^(way|zixuanJu|jiGong|anGan|mode|flyMode)$/

  /** Whether a document belongs to the old site: judged by its parsed host, never by how its text begins. */
  function isTrustedLegacyPageUrl(url: string): boolean {
    try {
      const { protocol, username, password, hostname } = new URL(url)
      const isOurs = [hostname, hostname.replace(/^[^.]+\./, '')].some((host) =>
        legacySiteDomains.includes(host),
      )
      return protocol === 'https:' && !username && !password && isOurs
    } catch {
      return false
    }
  }

  function isValidDateTimeText(text: string): boolean {
    const parts = /^(\d{4})-(\d\d?)-(\d\d?)[ T](\d\d?):(\d\d?)(?::(\d\d?))?$/.exec(text)
    if (!parts) return false
    const [year, month, day, hour, minute, second] = parts.slice(1).map((part) => Number(part ?? 0))
    const isLeap = (year % 4 === 0 && year % 100 !== 0) || year % 400 === 0
    const days = [31, isLeap ? 29 : 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31][month - 1] ?? 0
    return year > 0 && day >= 1 && day <= days && hour < 24 && minute < 60 && second < 60
  }

  function isCalculationField(key: string, encoded: string): boolean {
    try {
      const value = decodeURIComponent(encoded.replaceAll('+', ' '))
      if (key === 'dateTime') return isValidDateTimeText(value)
      if (key === 'realTime') return /^[01]?$/.test(value) || isValidDateTimeText(value)
      return optionKey.test(key) && /^[\w-]{0,32}$/.test(value)
    } catch {
      return false
    }
  }

  function isPublicQuery(query: string, path: string): boolean {
    const fields = query.split('&').map((piece) => /^(\w+)=(.*)$/.exec(piece)?.slice(1) ?? ['', ''])
    const isPublic = ([key, value]: string[]) => {
      if (key === 'ruid') return /^\d{1,20}$/.test(value)
      if (plainKey.test(key)) return /^[\w-]{1,100}$/.test(value)
      return /^\/(app_)?p2\.php$/i.test(path) && isCalculationField(key, value)
    }
    return fields.every(isPublic) && new Set(fields.map(([key]) => key)).size === fields.length
  }

  /** The address when it may leave the app or be shown to somebody else, otherwise the empty text. */
  function validateLegacyChartUrl(url: unknown, isImage = false): string {
    if (typeof url !== 'string' || url.length > 2048) return ''
    const [, host, path, query] = /^https:\/\/([^/]+)(\/[\w./-]*)(?:\?([^#]*))?$/i.exec(url) ?? []
    if (!host || !shareHosts.includes(host.toLowerCase().replace(/^www\./, ''))) return ''
    if (/\/\.\.?(\/|$)/.test(path) || privatePath.test(path)) return ''
    if (isImage) return /\.(png|jpe?g|webp)$/i.test(path) && !query ? url : ''
    return !query || isPublicQuery(query, path) ? url : ''
  }

  return { isTrustedLegacyPageUrl, validateLegacyChartUrl }
}

export type AddressRules = ReturnType<typeof createAddressRules>

export const { isTrustedLegacyPageUrl, validateLegacyChartUrl } = createAddressRules(legacyDomains)

/** A result has one address inside the app and another for everybody. */
export const normalizeLegacyShareUrl = (url: unknown): string =>
  typeof url === 'string'
    ? validateLegacyChartUrl(
        url.replace(/\/app_(p[12])\.php(?=\?|$)/i, (_, page) => `/${page.toLowerCase()}.php`),
      )
    : ''
