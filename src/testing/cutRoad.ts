import { vi } from 'vitest'

/**
 * The next call of this name, such as "POST /shop/orders", fails on its way: "there" never reaches the server, "back" is
 * done by the server, but its answer is lost.
 */
export function cutRoad(call: string, where: 'there' | 'back'): void {
  const send = globalThis.fetch
  const spy = vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    const name = `${options?.method} ${String(address).replace(/^.*\/api\/v1/, '')}`
    if (name !== call) return send(address, options)
    spy.mockImplementation(send)
    if (where === 'back') await send(address, options)
    throw new TypeError('Failed to fetch')
  })
}
