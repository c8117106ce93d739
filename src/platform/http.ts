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

export interface Upload {
  url: string
  /** The file, or an address on this device that it can be read from. */
  file: Blob | string
  headers?: Record<string, string>
  /** How long nothing may move, in milliseconds. A large file may take as long as it needs. */
  timeout?: number
  onProgress?: (percent: number) => void
}

/** Posts the file as the form field "file". Resolves and rejects as `sendRequest` does, with "uploadFile:fail". */
export async function uploadFile(upload: Upload): Promise<HttpAnswer> {
  const { url, headers = {}, timeout = 60_000, onProgress } = upload
  const file = typeof upload.file === 'string' ? await downloadFile(upload.file) : upload.file
  const form = new FormData()
  form.append('file', file, file instanceof File ? file.name : `file.${file.type.split('/')[1] ?? 'bin'}`)

  const request = new XMLHttpRequest() // fetch tells nothing of the progress
  request.open('POST', url)
  for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
  let stillness: ReturnType<typeof limitStillness> | undefined
  const answer = new Promise<HttpAnswer>((resolve, reject) => {
    stillness = limitStillness(timeout, () => {
      reject(new Error('uploadFile:fail timeout'))
      request.abort()
    })
    request.upload.onprogress = ({ loaded, total }) => {
      stillness?.restart()
      onProgress?.(Math.round((loaded / total) * 100))
    }
    request.onload = () => resolve({ status: request.status, data: parseAnswer(request.responseText) })
    request.onerror = () => reject(new Error('uploadFile:fail'))
    request.send(form)
  })
  return answer.finally(() => stillness?.stop())
}

/** Reads a file of the device or from the web. It may take as long as something moves; `signal` ends it early. */
export async function downloadFile(url: string, signal?: AbortSignal): Promise<Blob> {
  const limit = new AbortController()
  const end = () => limit.abort()
  if (signal?.aborted) end()
  signal?.addEventListener('abort', end)
  const stillness = limitStillness(60_000, end)
  try {
    const response = await fetch(url, { signal: limit.signal }).catch(() => undefined)
    if (!response?.ok)
      throw new Error(`downloadFile:fail ${limit.signal.aborted ? 'abort' : (response?.status ?? '')}`)
    return await readBody(response, stillness.restart)
  } finally {
    stillness.stop()
  }
}

async function readBody({ body, headers }: Response, onPart: () => void): Promise<Blob> {
  const parts: BlobPart[] = []
  const reader = body?.getReader()
  for (let part = await reader?.read(); part?.value; part = await reader?.read()) {
    onPart()
    parts.push(part.value)
  }
  return new Blob(parts, { type: headers.get('Content-Type') ?? '' })
}

/** Ends a transfer once nothing has moved for so long. */
function limitStillness(timeout: number, end: () => void) {
  let timer = setTimeout(end, timeout)
  const stop = () => clearTimeout(timer)
  return {
    stop,
    restart(): void {
      stop()
      timer = setTimeout(end, timeout)
    },
  }
}
