import { apiBasePath, apiOrigin } from '@/core/config/buildSettings'
import { currentPagePath } from '@/core/navigation/navigation'
import { getAccessToken } from '@/core/session/session'
import { sendRequest } from '@/platform/http'

type Payload = Record<string, unknown>

interface AnalyticsEvent {
  action: string
  payload: Payload
  /** The page on top when it happened. */
  path: string
  ts: number
}

const batchSize = 20
const flushDelay = 3000

let queue: AnalyticsEvent[] = []
let isSending = false
let timer: ReturnType<typeof setTimeout> | undefined

/** Without the query: it may name people, orders and codes. */
const topPage = () => currentPagePath().split('?')[0]

function armTimer(): void {
  if (timer) return
  timer = setTimeout(() => {
    timer = undefined
    void flushNow()
  }, flushDelay)
}

function custom(action: string, payload: Payload = {}): void {
  queue.push({ action, payload, path: topPage(), ts: Date.now() })
  if (queue.length >= batchSize) void flushNow()
  else armTimer()
}

/** Never rejects: what cannot be delivered is dropped. */
async function flushNow(): Promise<void> {
  if (isSending || !queue.length) return
  isSending = true
  const events = queue
  queue = []
  const token = getAccessToken()
  try {
    await sendRequest({
      url: `${apiOrigin}${apiBasePath}/track/batch`,
      method: 'POST',
      headers: {
        'Content-Type': 'application/json',
        ...(token && { Authorization: `Bearer ${token}` }),
      },
      body: { events },
      timeout: 10_000,
      keepalive: true, // the app may be on its way out
    })
  } catch {}
  isSending = false
  if (queue.length) armTimer()
}

/** Tells the server, in batches, what people do in the app. No caller ever sees a failure. */
export const analytics = {
  pageView: (path = topPage()) => custom('page_view', { path }),
  click: (target: string, extra?: Payload) => custom('click', { target, ...extra }),
  purchase: (record: Payload) => custom('purchase', record),
  search: (keyword: string, extra?: Payload) => custom('search', { keyword, ...extra }),
  share: (type: string, id: string, extra?: Payload) => custom('share', { type, id, ...extra }),
  custom,
  flushNow,
}

/** Records about one failed call in five. A status of 0 says that the network failed. */
export function reportApiError(path: string, status: number, code?: number | string): void {
  if (!path || path.includes('/track') || Math.random() > 0.2) return
  custom('api_error', { url: path.split('?')[0], status, code })
}
