import { vi } from 'vitest'

/** Puts something in the way of the next call of this name. */
function intercept(call: string, handle: (send: () => Promise<Response>) => Promise<Response>): void {
  const before = vi.isMockFunction(fetch) ? vi.mocked(fetch).getMockImplementation() : undefined
  const send = before ?? globalThis.fetch
  let isWaiting = true
  vi.spyOn(globalThis, 'fetch').mockImplementation((address, options) => {
    const name = `${options?.method} ${String(address).replace(/^.*\/api\/v1/, '')}`
    if (!isWaiting || name !== call) return send(address, options)
    isWaiting = false
    return handle(() => send(address, options))
  })
}

/**
 * The next call of this name, such as "POST /shop/orders", fails on its way: "there" never reaches the server, "back" is
 * done by the server, but its answer is lost.
 */
export function cutRoad(call: string, where: 'there' | 'back'): void {
  intercept(call, async (send) => {
    if (where === 'back') await send()
    throw new TypeError('Failed to fetch')
  })
}

/** The next call of this name is done by the server, whose answer says nothing. */
export const emptyAnswer = (call: string, data: object | null = {}) =>
  intercept(call, async (send) => {
    await send()
    return Response.json({ code: 200, message: 'success', data })
  })

/** The next call of this name is done by the server, and its answer waits. Resolves with the function that lets it go on. */
export const holdAnswer = (call: string) =>
  new Promise<() => void>((reached) =>
    intercept(call, async (send) => {
      const answer = await send()
      await new Promise<void>(reached)
      return answer
    }),
  )

/** The next call of this name waits on its way. Resolves when it has got there, with the function that lets it go on. */
export const holdRoad = (call: string) =>
  new Promise<() => void>((reached) => intercept(call, (send) => new Promise<void>(reached).then(send)))
