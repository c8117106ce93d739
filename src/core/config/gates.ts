import { isRecord } from '@/core/server/isRecord'
import { getClientConfig, isFeatureEnabled } from './clientConfig'

type Features = Readonly<Record<string, boolean>>

/** Only the live module can be switched off as a whole. */
export const isModuleEnabled = (module?: string, features: Features = getClientConfig().features): boolean =>
  module !== 'live' || features.client_live_module === true

/** Takes pages and links alike. */
export function isPathModuleEnabled(address: string, features?: Features): boolean {
  const isLive = /^\/?(pkg-live\/|lives?(\/|\?|$))/.test(address)
  return !isLive || isModuleEnabled('live', features)
}

/** Coins and voice minutes can always be bought. */
export const isVirtualPurchaseEnabled = (): boolean => true

export function isShopCategoryAllowed({ id, name = '' }: { id?: string; name?: string }): boolean {
  const isBooks = id === 'books' || ['书籍', '图书', '图书报刊'].includes(name)
  return !isBooks || isFeatureEnabled('client_shop_books_category')
}

const pageFeatureFlags: Readonly<Partial<Record<string, string>>> = {
  '/pkg-shop/checkout/index': 'shop_checkout',
  '/pkg-merchant/join/index': 'merchant_onboarding',
  '/pkg-merchant/apply/index': 'merchant_onboarding',
  '/pkg-live/create/index': 'live_start',
  '/pkg-live/stream-config/index': 'live_start',
}

export function isPageFlagAllowed(address: string): boolean {
  const flag = pageFeatureFlags[address.replace(/^\/?/, '/').split('?')[0]]
  return !flag || isFeatureEnabled(flag)
}

/** Whether a page may be opened at the moment. */
export const isRouteAllowed = (address: string): boolean =>
  isPathModuleEnabled(address) && isPageFlagAllowed(address)

type Operations = Readonly<Partial<Record<string, string>>>

const appleBusinessOperations: Operations = {
  COURSE: 'client_course_purchase',
  CIRCLE: 'client_circle_join',
  BOT_PACKAGE: 'client_agent_purchase',
  SCHOOL_MEMBER: 'client_member_purchase',
  VOICE_MINUTES: 'client_voice_purchase',
}

const orderOperations: Operations = {
  COURSE: 'client_course_purchase',
  CIRCLE: 'client_circle_join',
  BOT: 'client_agent_purchase',
  BOT_SERVICE: 'client_agent_purchase',
  VOICE_MINUTES: 'client_voice_purchase',
}

const appleQuote = /^\/apple-iap\/direct\/(guest\/)?quote$/

/** What a call starts anew; some calls say it only in their body. */
const operationEndpoints: [RegExp, string | ((body: Record<string, unknown>) => string | undefined)][] = [
  [appleQuote, (body) => appleBusinessOperations[String(body.businessType)]],
  [/^\/courses\/[^/]+\/purchase$/, 'client_course_purchase'],
  [/^\/circles\/(join-by-code|[^/]+\/(join|join\/prepare|renew))$/, 'client_circle_join'],
  [/^\/bots\/[^/]+\/purchase-uses$/, 'client_agent_purchase'],
  [
    /^\/coin\/digital\/purchase$/,
    ({ kind }) => (kind === 'BOT_COUNT' ? 'client_agent_purchase' : 'client_voice_purchase'),
  ],
  [/^\/shop\/orders$/, (body) => orderOperations[String(body.type)]],
  [/^\/competitions\/[^/]+\/register$/, 'client_competition_register'],
  [/^\/institute\/members$/, 'client_institute_join'],
  [
    /^\/offline\/(stations|(courses|events)\/[^/]+\/register|stations\/[^/]+\/(teacher-bookings|teacher-requests|orders))$/,
    'client_offline_enroll',
  ],
]

/** False for calls that start new business while the server has paused it. */
export function isOperationAllowed(path: string, method: string, body?: unknown): boolean {
  if (method.toUpperCase() !== 'POST') return true
  const endpoint = operationEndpoints.find(([pattern]) => pattern.test(path))
  if (!endpoint) return true
  const operation = typeof endpoint[1] === 'string' ? endpoint[1] : endpoint[1](isRecord(body) ? body : {})
  const { features, operations } = getClientConfig()
  if (features.client_emergency_close && (operation || appleQuote.test(path))) return false
  return !operation || (operations[operation] ?? 'OPEN') === 'OPEN'
}
