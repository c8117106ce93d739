import { getAccessToken } from '@/core/session/session'
import { getAppInfo } from '@/platform/system'

const settings = import.meta.env

/** Empty when the server is where the app is. */
export const apiOrigin = (settings.VITE_API_ORIGIN ?? '').replace(/\/$/, '')
/** By these the app knows whether its server is the real one or the one for trying things out. */
export const productionApiHost = settings.VITE_PRODUCTION_API_HOST ?? ''
export const prereleaseApiHost = settings.VITE_PRERELEASE_API_HOST ?? ''
export const apiBasePath = '/api/v1'
/** In milliseconds. */
export const requestTimeoutMs = 15_000

/** Where public pictures and files lie. */
export const staticAssetOrigin = settings.VITE_STATIC_ASSET_ORIGIN ?? ''
/** Where sentences are turned into speech. */
export const speechOrigin = settings.VITE_SPEECH_ORIGIN ?? apiOrigin
/** Where shared links lead; the brand configuration may name another place. */
export const webBaseUrl = settings.VITE_WEB_BASE_URL ?? ''
/** Where people write to when the brand configuration names no other address. */
export const defaultServiceEmail = settings.VITE_SERVICE_EMAIL ?? ''

export const applicationId = settings.VITE_APPLICATION_ID || 'vexo'
export const channelId = settings.VITE_CHANNEL_ID || 'legacy'
export const clientKey = (settings.VITE_CLIENT_KEY ?? '').trim()
export const buildNumber = settings.VITE_BUILD_NUMBER ?? ''
export const buildResourceVersion = settings.VITE_RESOURCE_VERSION || '0'

/** Names the app to WeChat's sign-in; empty when the server knows only one. */
export const wechatClientKey = (settings.VITE_WECHAT_CLIENT_KEY ?? '').trim()
/** Whether the login page offers the carrier's one-tap sign-in first, and where its cloud function runs. */
export const isOneTapEnabled = settings.VITE_ONE_TAP_LOGIN === 'true'
export const oneTapSpaceId = settings.VITE_ONE_TAP_SPACE_ID ?? ''

/** The number of the installed package; a browser has none, and tells the one that the app was built with. */
export function getNativeBuild(): string {
  try {
    return getAppInfo().versionCode || buildNumber
  } catch {
    return buildNumber
  }
}

/** How every call introduces the app. */
export const buildClientHeaders = (): Record<string, string> => ({
  ...(clientKey && { 'X-App-Client': clientKey }),
  'X-Native-Build': getNativeBuild(),
  'X-Client-Capabilities': 'presentation-v1,module-discovery-v2',
  'X-Resource-Version': buildResourceVersion,
})

/** The caller's headers take the place of ours, however they are spelled. */
export function buildRequestHeaders(headers: Record<string, string> = {}): Record<string, string> {
  const token = getAccessToken()
  const own = {
    'Content-Type': 'application/json',
    ...buildClientHeaders(),
    ...(token && { Authorization: `Bearer ${token}` }),
  }
  const replaced = Object.keys(headers).map((name) => name.toLowerCase())
  const kept = Object.entries(own).filter(([name]) => !replaced.includes(name.toLowerCase()))
  return { ...Object.fromEntries(kept), ...headers }
}

/** Tells builds apart, such as "vexo:vexo-android-official:283:0". */
export const buildClientIdentity = (): string =>
  [applicationId, clientKey || channelId, getNativeBuild(), buildResourceVersion]
    .map(encodeURIComponent)
    .join(':')
