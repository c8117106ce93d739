import { path } from '@/core/server/path'
import { getJson, getJsonSilent } from '@/core/server/requestClient'

/** The old web site with the chart tools, as the server opens it for somebody. */
export interface LegacyChartEntry {
  /** "legacy" or "native" */
  mode?: string
  url?: string
}

/** What the person wants there: the tools, their own charts, or the entry of a station. */
export interface LegacyChartTarget {
  target: 'tool' | 'account' | 'station'
  /** Only of a station. */
  stationId: string
}

export function normalizeLegacyChartTarget(
  query: Record<string, string | undefined> = {},
): LegacyChartTarget {
  const target = query.target === 'station' || query.target === 'account' ? query.target : 'tool'
  return { target, stationId: (target === 'station' && query.stationId) || '' }
}

/** The page that shows the old web site. */
export const buildLegacyChartPath = (target: LegacyChartTarget) =>
  `/pkg-common/legacy-paipan/index${buildTargetQuery(target)}`

export function buildTargetQuery({ target, stationId }: LegacyChartTarget): string {
  if (target === 'station') return path`?target=station&stationId=${stationId}`
  return target === 'account' ? '?target=account' : ''
}

export const legacyChartApi = {
  getToolEntry: () => getJsonSilent<LegacyChartEntry>('/legacy-paipan/entry'),
  /** The tools, also while the app's own are in use. */
  getLaunchEntry: () => getJsonSilent<LegacyChartEntry>('/legacy-paipan/launch'),
  getLegacyChartAccount: () => getJsonSilent<LegacyChartEntry>('/legacy-paipan/account'),
  getLegacyStationEntry: (stationId: string) =>
    getJsonSilent<LegacyChartEntry>(path`/legacy-paipan/station/${stationId}/entry`),

  /** For our own people, who see the new tools before everybody does. */
  async isNativeQaAllowed(): Promise<boolean> {
    const answer = await getJson<{ allowed?: boolean }>('/legacy-paipan/native-qa/access')
    return answer?.allowed === true
  },
}

export function fetchLegacyChartEntry({ target, stationId }: LegacyChartTarget): Promise<LegacyChartEntry> {
  if (target === 'account') return legacyChartApi.getLegacyChartAccount()
  return target === 'station'
    ? legacyChartApi.getLegacyStationEntry(stationId)
    : legacyChartApi.getToolEntry()
}

interface HandedEntry {
  entry: LegacyChartEntry
  /** The page that it is for. */
  contextKey: string
  expiresAt: number
}
let legacyChartEntryCache: HandedEntry | undefined

/** The page that opens next need not ask again, if it opens within 15 seconds. */
export function handOverLegacyChartEntry(entry: LegacyChartEntry, target: LegacyChartTarget): void {
  legacyChartEntryCache = {
    entry,
    contextKey: buildLegacyChartPath(target),
    expiresAt: Date.now() + 15_000,
  }
}

/** Works once. */
export function takeLegacyChartEntry(target: LegacyChartTarget): LegacyChartEntry | undefined {
  const handed = legacyChartEntryCache
  legacyChartEntryCache = undefined
  const isMeant = handed?.contextKey === buildLegacyChartPath(target) && Date.now() <= handed.expiresAt
  return isMeant ? handed.entry : undefined
}
