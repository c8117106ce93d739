/**
 * What becomes of a key on this device:
 * - `session` ends when the person signs out,
 * - `sessionCache` does too, and goes when they clear the cache,
 * - `cache` goes only then; so does every key that is not listed here,
 * - `setting` stays: the person has chosen it for this device,
 * - `journal` stays: without it something paid for would be lost, or done twice.
 */
export type StorageKind = 'session' | 'sessionCache' | 'cache' | 'setting' | 'journal'

/** Where to go after signing in. Ends with the session, unless that is renewed on the way there. */
export const loginRedirectKey = 'login:redirect'

/** A key that ends in "*" stands for all that begin like it. */
const storageKeys: Readonly<Record<string, StorageKind>> = {
  auth_token: 'session',
  auth_refresh_token: 'session',
  userInfo: 'session',
  [loginRedirectKey]: 'session',
  wx_oa_openid: 'session',
  temp_referrer: 'session',
  user_interest_themes: 'session',
  circle_search_history: 'session',
  video_search_history: 'session',
  bot_purchase_request_v1: 'session',
  'vexo:*': 'session',
  'draft:*': 'session',
  'live_replay_pos_*': 'session',

  user_interest_guide_completed: 'sessionCache',
  'feed:home:cache': 'sessionCache',
  'discover:home:cache': 'sessionCache',
  'circles:home:cache': 'sessionCache',
  'mine:browse-history:cache': 'sessionCache',
  station_assistant_conversation_id: 'sessionCache',

  station_navigation: 'cache',
  'coin-recharge-return-v1': 'cache',
  'client:remote-config:v2:*': 'cache',
  'app:update:optional-dismissed:*': 'cache',

  classics_reader_pref: 'setting',
  mine_app_permissions: 'setting',
  'app:automatic-update:enabled': 'setting',

  apple_iap_guest_auth_v1: 'journal',
  apple_iap_pending_v1: 'journal',
  apple_iap_direct_cancelled_v1: 'journal',
  'apple_guest_binding_pending_v1:*': 'journal',
  'apple_guest_account_link_pending_v1:*': 'journal',
  'digital_cash_order_v1:*': 'journal',
  'coin-digital-pending-v1:*': 'journal',
  'coin-digital-pending-v2:*': 'journal',
  'member_coin_pending_v1:*': 'journal',
  'member_coin_receipt_v1:*': 'journal',
  'purchase_support_attempt_v1:*': 'journal',
  'bot_usage_request_v1:*': 'journal',
  shop_checkout_request_keys_v1: 'journal',
  'shop_checkout_request_keys_v2:*': 'journal',
}

const rules = Object.entries(storageKeys)

export function getStorageKind(key: string): StorageKind {
  const rule = rules.find(([name]) => (name.endsWith('*') ? key.startsWith(name.slice(0, -1)) : key === name))
  return rule?.[1] ?? 'cache'
}

export const endsWithSession = (key: string) => getStorageKind(key).startsWith('session')

/** Those that are known by their whole name. */
export const sessionScopedKeys = Object.keys(storageKeys).filter(
  (key) => !key.endsWith('*') && endsWithSession(key),
)
