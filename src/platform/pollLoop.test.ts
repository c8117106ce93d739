import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createPollLoop, type IsValid } from './pollLoop'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function makeLoop() {
  const runs: { isValid: IsValid; end(): void; fail(): void }[] = []
  const task = (isValid: IsValid) => new Promise<void>((end, fail) => runs.push({ isValid, end, fail }))
  return { runs, loop: createPollLoop(task, () => 1000) }
}

test('the pause is counted from the end of a run, also of one that fails', async () => {
  const { runs, loop } = makeLoop()
  loop.start()
  loop.start()
  await vi.advanceTimersByTimeAsync(5000)
  runs[0].fail()
  await vi.advanceTimersByTimeAsync(999)
  expect(runs).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(1)
  expect(runs).toHaveLength(2)
})

test('however often it is asked during a run, one more follows', async () => {
  const { runs, loop } = makeLoop()
  loop.start()
  loop.refresh()
  loop.refresh()
  for (const place of [0, 1]) {
    expect(runs).toHaveLength(place + 1)
    runs[place].end()
    await vi.advanceTimersByTimeAsync(0)
  }
  expect(runs).toHaveLength(2)
})

test('a run that outlives a stop is not valid, and the next start waits for it', async () => {
  const { runs, loop } = makeLoop()
  loop.start()
  loop.stop()
  loop.start()
  expect(runs.map(({ isValid }) => isValid())).toEqual([false])
  runs[0].end()
  await vi.advanceTimersByTimeAsync(0)
  expect(runs.map(({ isValid }) => isValid())).toEqual([false, true])

  loop.dispose()
  runs[1].end()
  loop.start()
  loop.refresh()
  await vi.advanceTimersByTimeAsync(5000)
  expect(runs).toHaveLength(2)
})
