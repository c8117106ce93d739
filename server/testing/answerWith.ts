import { vi } from 'vitest'

export interface Sent {
  /** Such as "GET /circles/7". */
  call: string
  /** The whole header. */
  authorization: string | null
  body: unknown
}

export type Answer = [status: number, body?: unknown]

/** For tests that must say what the server answers, and when: takes its place and remembers what it was asked. */
export function answerWith(answer: (request: Sent) => Answer | Promise<Answer>): Sent[] {
  const sent: Sent[] = []
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    const request = {
      call: `${options?.method} ${String(address).replace('/api/v1', '')}`,
      authorization: new Headers(options?.headers).get('Authorization'),
      body: options?.body && JSON.parse(String(options.body)),
    }
    sent.push(request)
    const [status, body = {}] = await answer(request)
    return new Response(JSON.stringify(body), { status })
  })
  return sent
}

export const isOffline = (): never => {
  throw new TypeError('Failed to fetch')
}
