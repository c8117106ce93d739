import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { chartRuntime } from '@server/charts/legacyPaipan'
import { expect, test, vi } from 'vitest'
import { probeChartRuntimeMode } from './chartRuntime'

test('the old web site stays in use for ten minutes without an answer, the app does not', async () => {
  const fail = () => refuseNext('GET /legacy-paipan/runtime', new Refusal('', 500, 500))
  const fetch = vi.spyOn(globalThis, 'fetch')
  expect(await Promise.all([probeChartRuntimeMode(), probeChartRuntimeMode()])).toEqual(['native', 'native'])
  expect(fetch).toHaveBeenCalledOnce()
  fail()
  expect(await probeChartRuntimeMode()).toBe('unknown')

  chartRuntime.records.mode = 'maintenance'
  expect(await probeChartRuntimeMode()).toBe('legacy')
  fail()
  expect(await probeChartRuntimeMode()).toBe('legacy')
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 11 * 60_000)
  fail()
  expect(await probeChartRuntimeMode()).toBe('unknown')
  vi.restoreAllMocks()
})
