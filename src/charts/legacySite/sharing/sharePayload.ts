import { normalizeLegacyShareUrl, validateLegacyChartUrl } from '@/charts/legacySite/addressRules'
import { isRecord } from '@/core/server/isRecord'

export interface LegacySharePayload {
  kind: 'page' | 'image' | 'save'
  title: string
  text: string
  url: string
  imageUrl: string
}

/** Neither a secret nor an address leaves the app among the words of a share. */
function clean(value: unknown, longest: number): string {
  const secret = /\b(access_token|token|authorization|password|secret|signature|sign|key)\s*[:=]/i
  if (typeof value !== 'string' || secret.test(value)) return ''
  return value
    .replace(/https?:\/\/\S*/gi, '[链接]')
    .replace(/\p{Cc}/gu, ' ')
    .slice(0, longest)
    .trim()
}

function readFields(actionUrl: string): unknown {
  const encoded = /^vexo:\/\/legacy-share\?payload=([^&#]+)$/.exec(actionUrl)?.[1]
  if (!encoded || actionUrl.length > 24_000) return undefined
  try {
    const json = decodeURIComponent(encoded)
    return json.length <= 6000 ? JSON.parse(json) : undefined
  } catch {
    return undefined
  }
}

export function parseLegacySharePayload(actionUrl: string): LegacySharePayload | undefined {
  const fields = readFields(actionUrl)
  if (!isRecord(fields)) return undefined
  const { kind } = fields
  if (kind !== 'page' && kind !== 'image' && kind !== 'save') return undefined
  const imageUrl = validateLegacyChartUrl(fields.imageUrl, true)
  if (kind !== 'page' && fields.imageUrl && !imageUrl) return undefined
  return {
    kind,
    title: clean(fields.title, 80) || '排盘分享',
    text: clean(fields.text, 300),
    url: validateLegacyChartUrl(fields.url),
    imageUrl,
  }
}

/** A result is shared as itself, whatever address its document names. */
export function chooseSharedUrl(documentUrl: string, namedUrl: string): string {
  const own = normalizeLegacyShareUrl(documentUrl)
  const isResult = /\/p[12]\.php\?/i.test(own) && /[?&]id=/.test(own)
  return isResult || !namedUrl ? own : normalizeLegacyShareUrl(namedUrl)
}
