import { raiseStorm } from '@server/testing/moneyStorm'
import { afterEach, expect, test, vi } from 'vitest'

afterEach(() => void vi.useRealTimers())

const worldSize = 2000

/** `npm run storm` raises a long one. */
const { STORM_SEED: seed = 'short', STORM_CALLS: calls = '1000' } = process.env

test(`a storm of ${calls} mixed calls, seed "${seed}", leaves sums that agree and nobody below zero`, async () => {
  const roads: Record<string, number> = {}
  for (let left = Number(calls), world = 0; left > 0; left -= worldSize, world++)
    for (const [road, count] of Object.entries(
      await raiseStorm(`${seed}-${world}`, Math.min(left, worldSize)),
    ))
      roads[road] = (roads[road] ?? 0) + count
  if (process.env.STORM_CALLS) console.table(roads)
  expect(Object.keys(roads).length).toBeGreaterThan(25)
})
