/** How the tables below write the parts of an address that vary; the ending "/…" stands for all that lies below it. */
const placeholders: Record<string, string> = {
  '{id}': '[\\w-]+',
  '{ref}': '[\\w-]{1,128}',
  '{key}': '[\\w.:-]{8,128}',
  '{token}': '[\\w-]{20,256}',
  '{uuid}': '[0-9a-fA-F-]{36}',
  '{target}': '[^&]{1,1024}',
  '?': '\\?',
  '/…': '(/.*)?',
}

export function matchAny(patterns: readonly string[]): (address: string) => boolean {
  const readable = patterns.map((pattern) => pattern.replace(/\{\w+\}|\?|\/…/g, (part) => placeholders[part]))
  const expression = new RegExp(`^(${readable.join('|')})$`)
  return (address) => expression.test(address)
}

type Table = Readonly<Partial<Record<string, readonly string[]>>>

function matchTable(table: Table): (method: string, address: string) => boolean {
  const matchers = new Map(
    Object.entries(table).map(([method, patterns = []]) => [method, matchAny(patterns)]),
  )
  return (method, address) => matchers.get(method)?.(address) ?? false
}

export const withoutQuery = (address: string) => address.split('?')[0]

const isSandboxFamily = matchAny([
  '/member/(status|purchases)/…',
  '/coin/digital/…',
  '/(courses|circles|practitioner)/…',
  '/institute/contents/…',
  '/paipan/report/…',
  '/bots/.*',
  '/voice/(yunzhu-member|my-quota|capabilities|report-voice|topup|sessions)/…',
])

/** Whether test purchases decide about this call, so that the ordinary service must not answer it. */
export const isSandboxRoutedPath = (address: string) => isSandboxFamily(withoutQuery(address))

const sandboxUseAllowList: Table = {
  GET: [
    '/member/(status|purchases)',
    '/coin/digital/orders/{id}',
    '/courses',
    '/courses/{id}',
    '/courses/user/valid',
    '/courses/{id}/(access|expiry-check|chapters|progress)',
    '/courses/chapters/{id}/content',
    '/circles/{id}',
    '/circles/{id}/join/status',
    '/circles/{id}/posts',
    '/circles/{id}/posts/{id}',
    '/circles/posts/{id}',
    '/institute/contents',
    '/institute/contents/{id}',
    '/voice/(yunzhu-member|my-quota|capabilities|report-voice/packs|topup/packs|sessions)',
    '/voice/sessions/{id}',
    '/paipan/report/{id}',
    '/paipan/report/{id}/(related|dialogue)',
    '/bots/{id}',
    '/bots/{id}/quota',
    '/bots/{id}/usage/{key}',
    '/bots/{id}/chat-history/{id}',
    '/practitioner/(home|profile|pro|reports)',
    '/practitioner/reports/{id}',
  ],
  POST: [
    '/coin/digital/(quote|purchase)',
    '/courses/{id}/assistant/ask',
    '/paipan/report/generate',
    '/paipan/report/{id}/ask',
    '/bots/{id}/chat',
    '/voice/sessions',
    '/voice/sessions/{id}/(end|cancel|input|feedback)',
    '/practitioner/reports',
    '/practitioner/reports/(import-yunzhu|ai-draft)',
    '/practitioner/reports/{id}/(share|rewrite-for-client|recipient-confirm)',
    '/practitioner/reports/shared/{token}/recipient-request',
  ],
  PUT: [
    '/courses/chapters/{id}/progress',
    '/practitioner/brand',
    '/practitioner/reports/{id}',
    '/practitioner/reports/{id}/voice-settings',
  ],
  DELETE: ['/practitioner/reports/{id}', '/practitioner/reports/{id}/share', '/paipan/report/{id}/dialogue'],
}

const isSandboxUse = matchTable(sandboxUseAllowList)

/** Whether the service for test purchases has this call. Addresses that a server may read in two ways are refused. */
export function isSandboxUseAllowed(address: string, method: string): boolean {
  const path = withoutQuery(address)
  return !/%|\.\.|\\/.test(path) && isSandboxUse(method, path)
}

const isForStaff = matchAny([
  '/courses/(created|drafts|admin|teacher|manage)/…',
  '/classic/(admin|manage)/…',
  '/classics/(admin|manage)/…',
])

const isForGuests = matchTable({
  GET: [
    '/coin/digital/orders/{id}',
    '/member/(coin/status|status|purchases|benefits|ai-quota)',
    '/member/coin/purchases/{id}',
    '/courses',
    '/courses/(my|study-plan)',
    '/courses/chapters/{id}/content',
    '/courses/{id}',
    '/courses/{id}/(access|chapters|progress|questions|certificate|rating|reviews|reviews/my)',
    '/classics/…',
    '/classic/(favorites|progress|continue-reading|reading-stats|bookmarks|notes|chapters|companion)/…',
    '/circles/{id}',
    '/circles/{id}/(posts|members|join/status|renew/quote|annual-report|knowledge-showcase|courses|articles|posted-articles|products|lives)',
    '/circles/{id}/posts/{id}',
    '/circles/posts/{id}',
    '/institute/contents',
    '/institute/contents/{id}',
    '/voice/(yunzhu-member|capabilities|my-quota|report-voice/packs|topup/packs|sessions)',
    '/voice/sessions/{id}',
    '/paipan/report/(access|preflight|mine)',
    '/paipan/report/{id}',
    '/paipan/report/{id}/(related|dialogue)',
    '/bots/{id}/quota',
    '/bots/{id}/usage/{key}',
    '/practitioner/(home|profile|pro|reports)',
    '/practitioner/reports/{id}',
  ],
  POST: [
    '/coin/digital/(quote|purchase)',
    '/courses/{id}/assistant/ask',
    '/courses/{id}/(questions|reviews)',
    '/classic/(translate|dictionary/lookup|ask|companion/chat|companion/reset)',
    '/classic/(favorites|bookmarks|notes)/{id}',
    '/classic/segments/{id}/punctuate',
    '/classic/chapters/{id}/segments/{id}/translation',
    '/paipan/report/generate',
    '/paipan/report/{id}/ask',
    '/voice/sessions',
    '/voice/sessions/{id}/(end|input|cancel|feedback)',
    '/bots/{id}/chat',
    '/practitioner/reports',
    '/practitioner/reports/(import-yunzhu|ai-draft)',
    '/practitioner/reports/{id}/(share|rewrite-for-client|recipient-confirm)',
    '/practitioner/reports/shared/{token}/recipient-request',
  ],
  PUT: [
    '/courses/chapters/{id}/progress',
    '/classic/(progress|notes)/{id}',
    '/practitioner/brand',
    '/practitioner/reports/{id}',
    '/practitioner/reports/{id}/voice-settings',
  ],
  DELETE: [
    '/classic/(favorites|progress|bookmarks|notes)/{id}',
    '/paipan/report/{id}/dialogue',
    '/practitioner/reports/{id}',
    '/practitioner/reports/{id}/share',
  ],
})

/** Whether somebody without an account may make this call with what they have bought. */
export function isGuestAllowedPath(address: string, method: string): boolean {
  const path = withoutQuery(address)
  return !isForStaff(path) && isForGuests(method, path)
}
