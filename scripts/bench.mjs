import { spawnSync } from 'node:child_process'
import { readdirSync } from 'node:fs'
import { install } from './install.mjs'

install()
process.env.NODE_ENV = 'production'

// Each file of `bench` measures one area when it is imported. `npm run bench -- app engines` runs only these.
const asked = process.argv.slice(2)
const isAsked = (name) => !asked.length || asked.includes(name)
const areas = readdirSync('scripts/bench')
  .map((file) => file.replace('.mjs', ''))
  .filter((name) => name !== 'stage' && isAsked(name))

if (areas.length) {
  const { closeStage } = await import('./bench/stage.mjs')
  try {
    for (const area of areas) await import(`./bench/${area}.mjs`)
  } finally {
    await closeStage()
  }
}

// In a context, as the tests run, charts would take several times as long.
const engines = ['node_modules/vitest/vitest.mjs', 'bench', '--run', '--project', 'unit', '--pool', 'forks']
if (isAsked('engines'))
  spawnSync(process.execPath, engines, { stdio: 'inherit', env: { ...process.env, NODE_ENV: 'test' } })
