export interface HttpRequest {
  url: string
  method?: string
  headers?: Record<string, string>
  /** Sent as JSON. */
  body?: unknown
  /** In milliseconds. */
  timeout?: number
  /** Goes on even when the app is closed meanwhile. For less than 64 KB. */
  keepalive?: boolean
}

export interface HttpAnswer {
  status: number
  /** What the JSON text of the answer holds, or the text itself when it is no JSON. */
  data: unknown
}

/**
 * Resolves the answer whatever its status. Rejects only when there is none, with "request:fail", and " timeout" behind
 * it when it took too long. Adds no header and no token of its own.
 */
export async function sendRequest(request: HttpRequest): Promise<HttpAnswer> {
  const { url, method = 'GET', headers, body, timeout = 60_000, keepalive } = request
  const limit = new AbortController()
  const timer = setTimeout(() => limit.abort(), timeout)
  try {
    const response = await fetch(url, {
      method,
      headers,
      body: method === 'GET' ? undefined : JSON.stringify(body),
      signal: limit.signal,
      keepalive,
    })
    return { status: response.status, data: parseAnswer(await response.text()) }
  } catch {
    throw new Error(limit.signal.aborted ? 'request:fail timeout' : 'request:fail')
  } finally {
    clearTimeout(timer)
  }
}

function parseAnswer(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
