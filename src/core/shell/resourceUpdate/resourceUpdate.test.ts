import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { createFakeResourceRuntime } from '@/platform/native/fakeResourceRuntime'

async function fetchPackage(url: string) {
  const response = await fetch(`/api/v1${new URL(url).pathname}`)
  return response.arrayBuffer()
}

/** Starts the app's part as a new process does, with nothing in memory. */
async function launch() {
  const { runtime, state } = createFakeResourceRuntime(fetchPackage)
  vi.resetModules()
  const { provideNativeExtensions } = await import('@/platform/native/extensions')
  provideNativeExtensions({ 'cn.vexo.resource.ResourceRuntime': runtime })
  const updates = await import('./resourceUpdate')
  const { beginAppActivity } = await import('@/core/shell/appActivity')
  const { setAccessToken } = await import('@/core/session/session')
  return { state, updates, beginAppActivity, setAccessToken }
}

afterEach(() => void vi.useRealTimers())

beforeAll(async () => void (await fetch('/'))) // loads the server before the clock stops

test('a new release is in use at the next launch, and kept when it has run well for a while', async () => {
  const first = await launch()
  first.updates.startResourceUpdate()
  await expect.poll(() => first.state.isQueued).toBe(true)
  expect([...first.state.files.keys()]).toEqual(['/staged/resources-284'])

  const { state, updates } = await launch()
  expect(state.identity).toMatchObject({ resourceVersion: 284, activeReleaseId: 'resources-284' })
  updates.startResourceUpdate()
  vi.useFakeTimers()
  updates.startHealthTimer(() => true)
  await vi.advanceTimersByTimeAsync(30_000)
  updates.stopHealthTimer()
  updates.startHealthTimer(() => true)
  await vi.advanceTimersByTimeAsync(64_999)
  expect(state.reports).toEqual([])
  await vi.advanceTimersByTimeAsync(1)
  expect(state.reports).toEqual(['healthy resources-284'])

  updates.markResourceUnhealthy()
  updates.startHealthTimer(() => true)
  await vi.advanceTimersByTimeAsync(65_000)
  expect(state.reports).toEqual(['healthy resources-284', 'unhealthy'])
})

test('the runtime knows the session and what is under way, and switches to nothing meanwhile', async () => {
  const { state, updates, beginAppActivity, setAccessToken } = await launch()
  const end = beginAppActivity('payment')
  updates.startResourceUpdate()
  await expect.poll(() => state.journal?.state).toBe('STAGED')
  setAccessToken('token-1')
  await expect.poll(() => state.token).toBe('token-1')
  expect(state).toMatchObject({ isQueued: false, activities: { payment: true } })
  end()
  await expect.poll(() => state.activities).toEqual({})
})
