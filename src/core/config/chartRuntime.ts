import { getJson } from '@/core/server/requestClient'
import { createSingleFlight } from '@/core/server/singleFlight'
import { readStorage, writeStorage } from '@/platform/storage'

/** Whether the chart tools run in the app or on the old web site; unknown while the server cannot be asked. */
export type ChartRuntimeMode = 'native' | 'legacy' | 'unknown'

export interface LegacyChartRuntime {
  mode?: string
  /** In native mode: the old tools may still be offered. */
  legacyAvailable?: boolean
}

const modeKey = 'paipan:runtime-mode'
const observedAtKey = 'paipan:runtime-mode-observed-at'
const memory = 600_000

export const getLegacyChartRuntime = () => getJson<LegacyChartRuntime>('/legacy-paipan/runtime')

const chartRuntimeProbe = createSingleFlight<ChartRuntimeMode>()

/** Never rejects. All who ask while a question is under way share its answer. */
export const probeChartRuntimeMode = () => chartRuntimeProbe('', probe)

async function probe(): Promise<ChartRuntimeMode> {
  try {
    const { mode } = await getLegacyChartRuntime()
    const observed = mode === 'native' ? 'native' : 'legacy'
    writeStorage(modeKey, observed)
    writeStorage(observedAtKey, Date.now())
    return observed
  } catch {
    const isRecent = Date.now() - Number(readStorage(observedAtKey, NaN)) <= memory
    return readStorage(modeKey) === 'legacy' && isRecent ? 'legacy' : 'unknown'
  }
}
