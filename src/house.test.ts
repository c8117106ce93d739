import { readdirSync, readFileSync } from 'node:fs'
import { posix } from 'node:path'
import { expect, test } from 'vitest'

interface Import {
  from: string
  to: string
  /** Of types alone: nothing of it is there when the code runs. */
  isOfTypes: boolean
}

const files = ['src', 'server']
  .flatMap((root) =>
    readdirSync(root, { recursive: true }).map((file) => `${root}/${file}`.replaceAll('\\', '/')),
  )
  .filter((file) => /\.(ts|vue)$/.test(file) && !/\.(test|bench|d)\.ts$|\/testing\//.test(file))

function readImports(from: string): Import[] {
  const lines = /(?:(?:import|export) (type )?[^'=]*?from |import\(?\s*)'((?:\.|@\/|@server\/)[^'?]*)'/g
  return [...readFileSync(from, 'utf8').matchAll(lines)].map(([, type, name]) => {
    const file = name.startsWith('.')
      ? posix.join(posix.dirname(from), name)
      : name.replace('@/', 'src/').replace('@server/', 'server/')
    const to = [`${file}.ts`, `${file}/index.ts`].find((one) => files.includes(one)) ?? file
    return { from, to, isOfTypes: Boolean(type) }
  })
}

const imports = files.flatMap(readImports)
const tell = (found: Import[]) => found.map(({ from, to }) => `${from} → ${to}`)

/** Each knows only those before it; the areas come last. */
const layers = ['platform', 'core', 'ui', 'content']
const topFolder = (file: string) => file.split('/')[1]
const layerOf = (file: string) =>
  layers.includes(topFolder(file)) ? layers.indexOf(topFolder(file)) : layers.length

const dividedAreas = files
  .filter((file) => /^src\/\w+\/pages\.ts$/.test(file) && readFileSync(file, 'utf8').includes('joinTables'))
  .map(topFolder)

/** The area of a file; in an area that is divided, its subject. */
function roomOf(file: string): string {
  const folders = file.split('/').slice(1, -1)
  return folders.slice(0, dividedAreas.includes(folders[0]) ? 2 : 1).join('/')
}

/** Each circle as the imports that close it. */
function findCircles(lines: Import[], nodeOf: (file: string) => string): string[][] {
  const steps = new Map<string, Map<string, Import>>()
  for (const line of lines) {
    const [from, to] = [nodeOf(line.from), nodeOf(line.to)]
    if (from !== to) steps.set(from, (steps.get(from) ?? new Map()).set(to, line))
  }
  const circles: string[][] = []
  const done = new Set<string>()
  function walk(node: string, way: Import[]) {
    const start = way.findIndex(({ from }) => nodeOf(from) === node)
    if (start >= 0) circles.push(tell(way.slice(start)))
    if (start >= 0 || done.has(node)) return
    for (const [next, line] of steps.get(node) ?? []) walk(next, [...way, line])
    done.add(node)
  }
  for (const node of steps.keys()) walk(node, [])
  return circles
}

const inApp = imports.filter(({ from }) => from.startsWith('src/'))
const inServer = imports.filter(({ from }) => from.startsWith('server/'))
const callsServer = ({ to, isOfTypes }: Import) =>
  !isOfTypes && /core\/server\/(requestClient|uploads)/.test(to)

test.each<[string, (line: Import) => boolean]>([
  [
    'imports point one way: areas → content → ui → core → platform',
    ({ from, to }) => layerOf(to) > layerOf(from),
  ],
  ['the app does not know the stand-in server', ({ to }) => to.startsWith('server/')],
  ['ui never calls the server', (line) => topFolder(line.from) === 'ui' && callsServer(line)],
  [
    'pages leave the request client to services',
    (line) => line.from.includes('/pages/') && line.to.endsWith('requestClient.ts'),
  ],
  [
    'what lies with a page belongs to that room alone',
    ({ from, to }) => to.includes('/pages/') && roomOf(from) !== roomOf(to),
  ],
  [
    'money has one way: what sells → payments → orders',
    ({ from, to }) =>
      ['payments', 'orders'].includes(topFolder(from)) &&
      ![...layers, topFolder(from), 'orders'].includes(topFolder(to)),
  ],
])('%s', (_, isAgainstIt) => {
  expect(tell(inApp.filter(isAgainstIt))).toEqual([])
})

test('there is no circle between areas, nor between the subjects of one', () => {
  expect(
    findCircles(
      inApp.filter(({ from }) => layerOf(from) === layers.length),
      roomOf,
    ),
  ).toEqual([])
})

test('in the stand-in server, imports point one way: areas → content, ai → catalogue → base', () => {
  const ranks: Partial<Record<string, number>> = { base: 0, catalogue: 1, content: 2, ai: 2 }
  const rankOf = (file: string) => ranks[topFolder(file)] ?? 3
  const upward = inServer.filter(({ from, to }) => to.startsWith('server/') && rankOf(to) > rankOf(from))
  expect(tell(upward)).toEqual([])
})

test('no file of the stand-in server needs itself in order to load', () => {
  expect(
    findCircles(
      inServer.filter(({ isOfTypes }) => !isOfTypes),
      (file) => file,
    ),
  ).toEqual([])
})
