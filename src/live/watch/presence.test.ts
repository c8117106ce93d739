import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { createPresenceSession, usePresenceHeartbeat } from './presence'

let calls: { name: string; at: number; answer(): void; fail(): void }[]

beforeEach(() => {
  vi.useFakeTimers({ now: 0 })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(Math, 'random').mockReturnValue(0.5) // no failure is drawn for the analytics
  calls = []
  vi.spyOn(globalThis, 'fetch').mockImplementation(
    (address) =>
      new Promise((resolve) => {
        const send = (code: number) => () => resolve(Response.json({ code, data: { onlineCount: 7 } }))
        const name = String(address).split('/').at(-1) ?? ''
        calls.push({ name, at: Date.now() / 1000, answer: send(200), fail: send(500) })
      }),
  )
})
afterEach(async () => {
  await settle() // the last leaving belongs to this test
  vi.useRealTimers()
})

function enter(session = createPresenceSession()) {
  const scope = effectScope()
  const onOnlineCount = vi.fn()
  const options = { session, roomId: '6009', isActive: () => true, onOnlineCount }
  const { touchPresence } = scope.run(() => usePresenceHeartbeat(options))!
  touchPresence()
  return { touchPresence, onOnlineCount, close: () => scope.stop() }
}
const settle = () => vi.advanceTimersByTimeAsync(0)

test('failures are tried again ever more slowly, and a success begins anew', async () => {
  const { close } = enter()
  for (const [index, outcome] of [...'xxxxxx.x.'].entries()) {
    await settle()
    if (index) await vi.advanceTimersToNextTimerAsync()
    calls[index][outcome === 'x' ? 'fail' : 'answer']()
  }
  expect(calls.slice(1).map(({ at }, index) => at - calls[index].at)).toEqual([1, 2, 4, 8, 16, 20, 20, 1])
  close()
})

test('leaving waits for the heartbeat that is on its way, and coming back waits for the leaving', async () => {
  const session = createPresenceSession()
  const first = enter(session)
  await settle()
  first.close()
  const second = enter(session)
  for (const answered of [1, 2, 3]) {
    await settle()
    expect(calls).toHaveLength(answered)
    calls[answered - 1].answer()
  }
  await settle()
  expect(calls.map(({ name }) => name)).toEqual(['presence', 'leave', 'presence'])
  expect([first.onOnlineCount.mock.calls, second.onOnlineCount.mock.calls]).toEqual([[], [[7]]])
  second.close()
})
