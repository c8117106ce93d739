import { bench } from 'vitest'
import { engines } from '.'
import { sampleBodies } from './sampleBodies'

const moment = { year: 2025, month: 6, day: 30, hour: 12, minute: 0 }

// Any chart in 10 ms, qizheng with its planets in 50.
for (const [tool, bodyOf] of Object.entries(sampleBodies)) {
  const body = bodyOf(moment) as Record<string, unknown>
  bench(tool, () => void engines[tool](body), { time: 200, warmupTime: 100 })
}
