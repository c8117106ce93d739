import { apiOrigin, webBaseUrl } from '@/core/config/buildSettings'
import { exchangeHandoffCode, withoutHandoff } from '@/core/session/handoff'
import { getNativeExtensions, intentArrived, type LinkOptions } from '@/platform/native/extensions'
import { parseAddress } from '@/platform/pageStack/address'
import { getPlatform } from '@/platform/system'
import { currentPagePath, relaunchPage } from './navigation'
import { entryPage, knownPagePaths } from './pageRegistry'
import { resolveRoute } from './webPaths'

const refusedDeepLinkQueryKeys = [
  'access_token',
  'accesstoken',
  'authorization',
  'password',
  'refresh_token',
  'refreshtoken',
  'secret',
  'token',
]

/** The `token` of an invitation to read together is no credential: it is made to be passed on. */
const isRefusedKey = (name: string, route: string) =>
  refusedDeepLinkQueryKeys.includes(name) &&
  !(name === 'token' && route === '/pkg-classics/shared-reading/invite')

/** The hosts whose links open the app; none when the server's own address is not one that can be trusted. */
function listAcceptedHosts(): string[] {
  const apiHost = /^https:\/\/([a-z0-9.-]+)(:443)?\/?$/i.exec(apiOrigin)?.[1]
  const webHost = /^https:\/\/([a-z0-9.-]+)(:443)?\/h5\/?$/i.exec(webBaseUrl)?.[1]
  if (!apiHost) return []
  return [apiHost, webHost ?? apiHost].map((host) => host.toLowerCase())
}

// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what is looked for
const controlCharacters = /[\x00-\x1f\x7f]/

const decodeQueryPart = (text: string) => decodeURIComponent(text.replaceAll('+', ' '))

/** The app's own path for a link from outside, with its query as it stood; undefined when the link is not to be trusted. */
export function deepLinkToRoute(text: unknown): string | undefined {
  if (typeof text !== 'string') return
  const link = text.trim()
  if (!link || link.length > 2048 || controlCharacters.test(link)) return

  const [, authority, rest] = /^https:\/\/([^/?#]+)([^#]*)/i.exec(link) ?? []
  if (!authority || authority.includes('@')) return
  const [, host, port = '443'] = /^(.*?)(?::([^:]*))?$/.exec(authority) ?? []
  if (port !== '443' || !listAcceptedHosts().includes(host.toLowerCase())) return

  const [escapedPath, query] = rest.split(/\?(.*)/s)
  if (/%(00|23|2e|2f|3f|5c)/i.test(escapedPath)) return
  try {
    const path = decodeURIComponent(escapedPath)
    if (!path.startsWith('/h5/') || /\\|\/\/|[?#]|\/\.{1,2}(\/|$)/.test(path) || controlCharacters.test(path))
      return
    const names = (query ?? '').split('&').map((pair) => decodeQueryPart(pair.split('=')[0]).toLowerCase())
    const route = path.slice('/h5'.length).replace(/\/+$/, '') || entryPage
    if (names.some((name) => isRefusedKey(name, route))) return
    return query === undefined ? route : `${route}?${query}`
  } catch {
    return // a malformed escape
  }
}

export type LinkSource = 'lifecycle' | 'newintent'

let retryTimer: ReturnType<typeof setTimeout> | undefined
let lastLink = ''
let lastTime = 0
let hasConsumedIntent = false

const isAndroid = () => getPlatform() === 'android'

/** What a source answers, or nothing when it fails or is not there. */
function ask<T>(read: () => T | undefined): T | undefined {
  try {
    return read()
  } catch {
    return undefined
  }
}

/** The link of the intent that started the app, on Android. */
export const readLaunchIntentData = (): string =>
  (isAndroid() && ask(() => getNativeExtensions().launch?.readIntentData?.())) || ''

/** Clears the intent that carries this link, so that it is not opened again; true when no intent is left. */
export function consumeLaunchIntent(link: string): boolean {
  if (readLaunchIntentData().trim() !== link) return false
  return (
    ask(() => {
      getNativeExtensions().launch?.clearIntentData?.()
      return !readLaunchIntentData()
    }) ?? false
  )
}

function pickDeepLinkCandidate(source: LinkSource, options: LinkOptions): string | undefined {
  const links = [options.appLink, options.appScheme]
  if (isAndroid()) {
    const { launch } = getNativeExtensions()
    const entered = ask(() => launch?.enterOptions()) ?? {}
    // How the app was started stays the same for as long as it runs, and must not be followed twice.
    const launched = (!lastLink && ask(() => launch?.launchOptions())) || {}
    const argument = (!lastLink || source === 'newintent') && ask(() => launch?.launchArguments?.())
    links.push(entered.appLink, launched.appLink, entered.appScheme, launched.appScheme)
    const ofRuntime = [readLaunchIntentData(), argument || undefined]
    links.push(...(source === 'newintent' ? ofRuntime.reverse() : ofRuntime))
  }
  return links.map((link) => String(link ?? '').trim()).find(deepLinkToRoute)
}

/** Opens the link that has brought the person here, once. */
export function dispatchDeepLink(
  source: LinkSource = 'lifecycle',
  options: LinkOptions = {},
  retries = 20,
): void {
  const link = pickDeepLinkCandidate(source, options)
  const route = deepLinkToRoute(link)
  if (!link || !route) {
    if (!isAndroid() || !retries || retryTimer) return
    retryTimer = setTimeout(() => {
      retryTimer = undefined
      dispatchDeepLink(source, options, retries - 1)
    }, 100) // the intent may still be on its way
    return
  }
  clearTimeout(retryTimer)
  retryTimer = undefined

  const isFresh =
    source === 'newintent' ||
    [options.appLink, options.appScheme].some((given) => given?.trim() === link) ||
    (hasConsumedIntent && readLaunchIntentData().trim() === link)
  if (link === lastLink && !(isAndroid() && isFresh && Date.now() - lastTime >= 1200)) return
  lastLink = link
  lastTime = Date.now()
  hasConsumedIntent = consumeLaunchIntent(link)

  void exchangeHandoffCode(parseAddress(route).query)
  openDeepLinkRoute(resolveRoute(withoutHandoff(route)))
}

/** Waits for the first page, which the link's page then replaces. */
function openDeepLinkRoute(address: string, tries = 20): void {
  if (!currentPagePath() && tries) {
    setTimeout(() => openDeepLinkRoute(address, tries - 1), 100)
    return
  }
  const isKnown = knownPagePaths.has(address.split('?')[0])
  void relaunchPage(isKnown ? address : entryPage)
}

let isListening = false

/** Follows the link that has started the app, and on Android those that reach it while it runs. */
export function startDeepLinks(): void {
  if (!isAndroid()) {
    dispatchDeepLink(
      'lifecycle',
      ask(() => getNativeExtensions().launch?.launchOptions()),
      0,
    )
    return
  }
  if (!isListening) intentArrived.on(() => setTimeout(dispatchDeepLink, 100, 'newintent'))
  isListening = true
  dispatchDeepLink()
}

/** Follows the link that has brought the app back to the foreground. */
export function resumeDeepLinks(): void {
  dispatchDeepLink(
    'lifecycle',
    ask(() => getNativeExtensions().launch?.enterOptions()),
  )
}
