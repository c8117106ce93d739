import { path } from '@/core/server/path'
import { analytics } from '@/core/shell/analytics'
import { parseAddress } from '@/platform/pageStack/address'
import { readStorage, writeStorage } from '@/platform/storage'
import { getCurrentUser } from './session'
import { referrerKey } from './storageKeys'

const referrerLifetime = 7 * 86_400_000

/** Where a visit to a station's home page is remembered. */
export const stationNavigationKey = 'station_navigation'

export interface StationNavigation {
  code: string
  id: string
  expires: number
}

/** Whoever brought this person last is credited with what they do in the next 7 days. */
export function rememberReferrer(id: string): void {
  if (id.length < 4 || id.length > 64) return
  writeStorage(referrerKey, { id, expires: Date.now() + referrerLifetime })
  analytics.custom('ref_click', { ref: id })
}

/** Remembers the referrer that a page's query, or the launch's, names. */
export function captureReferrer(query?: { ref?: unknown; s?: unknown }): void {
  const id = query?.ref ?? query?.s
  if (typeof id === 'string') rememberReferrer(id)
}

/** The same for the address of a page that is about to open. */
export function captureReferrerOf(address: string): void {
  const [, pair] = /[?&]((?:ref|s)=[^&#]*)/.exec(address) ?? []
  if (pair) captureReferrer(parseAddress(`?${pair}`).query)
}

export function getStoredReferrer(): string | undefined {
  const { id, expires } = readStorage<{ id?: unknown; expires?: number }>(referrerKey, {})
  return id && expires && Date.now() <= expires ? String(id) : undefined
}

/** Names the signed-in person as the referrer of a link, unless the link names one already. */
export function addReferralParam(url: string): string {
  const id = getCurrentUser()?.id
  if (!id || !url || /[?&]ref=/.test(url)) return url
  return `${url}${url.includes('?') ? '&' : '?'}ref=${encodeURIComponent(String(id))}`
}

/** For half an hour after a visit to a station, the home and chart tabs lead back into it. */
export function resolveStationNavTarget(tab: string, defaultPage: string): string {
  const { code, id, expires = 0 } = readStorage<Partial<StationNavigation>>(stationNavigationKey, {})
  if (!code || !id || expires <= Date.now()) return defaultPage
  if (tab === 'home') return path`/pkg-operator/station-home/index?code=${code}`
  if (tab === 'paipan') return path`/pages/paipan/index?target=station&stationId=${id}`
  return defaultPage
}

const contentPrefixes: Record<string, string> = {
  course: '/course',
  product: '/mall/product',
  circle: '/circles',
  agent: '/agent',
  ebook: '/classics',
  classic: '/classics',
  article: '/articles',
  video: '/video',
  live_room: '/live',
  live: '/live',
}

/** Where a piece of content opens; empty when it has no page. */
export function buildContentPath(type: string, id: string): string {
  if (!id || id === '.' || id === '..' || !Object.hasOwn(contentPrefixes, type)) return ''
  return contentPrefixes[type] + path`/${id}`
}
