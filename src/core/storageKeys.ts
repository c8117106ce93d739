/** Removed when the session ends, whoever wrote them. */
export const sessionScopedKeys = [
  'auth_token',
  'auth_refresh_token',
  'userInfo',
  'wx_oa_openid',
  'temp_referrer',
  'user_interest_themes',
  'user_interest_guide_completed',
  'feed:home:cache',
  'discover:home:cache',
  'circles:home:cache',
  'mine:browse-history:cache',
  'circle_search_history',
  'video_search_history',
  'station_assistant_conversation_id',
  'bot_purchase_request_v1',
]

/** Every key that begins with one of these belongs to the session too. */
export const sessionScopedPrefixes = ['vexo:', 'draft:', 'live_replay_pos_']

/** Where to go after signing in. Ends with the session, unless that is renewed on the way there. */
export const loginRedirectKey = 'login:redirect'
