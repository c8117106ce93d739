import { spawnSync } from 'node:child_process'
import { install } from './install.mjs'

install()

// `npm run storm -- 50000 monday`: so many mixed calls over all roads of money, and the seed that makes them the same.
const [calls = '50000', seed = Date.now().toString(36)] = process.argv.slice(2)
console.log(`Seed: ${seed}`)
const test = [
  'node_modules/vitest/vitest.mjs',
  '--run',
  '--project',
  'server',
  'server/payments/storm.test.ts',
]
const env = { ...process.env, STORM_CALLS: calls, STORM_SEED: seed }
process.exitCode = spawnSync(process.execPath, test, { stdio: 'inherit', env }).status ?? 1
