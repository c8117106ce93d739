import { readdirSync, readFileSync } from 'node:fs'
import { posix } from 'node:path'
import { expect, test } from 'vitest'
import { notificationTargetLink } from '@/content/support/notificationLinks'
import { knownPagePaths, pagePaths } from './pageRegistry'
import { resolveRoute } from './webPaths'
import { webPathAliases, webPathPatterns } from './webPathTables'

test.each([
  // the web front end's own pages
  ['/login?from=me', '/pkg-auth/login/index?from=me'],
  ['paipan', '/pages/paipan/index'],
  ['/', '/pages/index/index'],
  ['', '/pages/index/index'],
  ['/?tab=1', '/pages/index/index?tab=1'],
  // one variable segment
  ['/courses/42?from=feed&id=7', '/pkg-course/detail/index?id=42&from=feed&id=7'],
  ['/topic/x', '/pkg-circle/circles/topic-tag?tag=x'],
  ['/topics/%E6%98%93', '/pkg-circle/circles/topic-tag?tag=%E6%98%93'],
  ['/content/about', '/pkg-common/content/index?slug=about'],
  ['/courses/42&price=0#top', '/pkg-course/detail/index?id=42%26price=0%23top'],
  // the first pattern wins, and an alias wins over every pattern
  ['/shop/store/reviews', '/pkg-shop/store/index?id=reviews'],
  ['/shop/42/reviews', '/pkg-mall/product/reviews?id=42'],
  ['/competition/home', '/pkg-competition/home/index'],
  ['/shop/cart', '/pkg-shop/cart/sku'],
  // unknown, or a page already
  ['/login/', '/login/'],
  ['/Login', '/Login'],
  ['/courses/42/unknown?a=1', '/courses/42/unknown?a=1'],
  ['pkg-course/detail/index?id=1', '/pkg-course/detail/index?id=1'],
])('%s leads to %s', (link, address) => {
  expect(resolveRoute(link)).toBe(address)
})

test('the tables lead to registered pages and leave these alone', () => {
  expect(knownPagePaths.size, 'no page lies in two areas').toBe(pagePaths.length)

  const targets = [...Object.values(webPathAliases), ...webPathPatterns.map(([, page]) => page)]
  expect(targets.filter((page) => !knownPagePaths.has(page ?? ''))).toEqual([])
  expect([...knownPagePaths].filter((page) => resolveRoute(page) !== page)).toEqual([])
})

const code = new Map(
  ['src', 'server']
    .flatMap((root) =>
      readdirSync(root, { recursive: true, encoding: 'utf8' }).map((file) => posix.join(root, file)),
    )
    .filter((file) => /\.(ts|vue)$/.test(file) && !/\.test\.ts$|gallery/.test(file))
    .map((file) => [file, readFileSync(file, 'utf8')]),
)

/** What stands before a link in the code. */
const before = String.raw`\b(?:navigate|openPage|tryPage|redirectPage|relaunchPage|returnTo|goBackOr)\(|\b(?:\w*[lL]ink|\w*[hH]ref|page|route)['"]?\s*[:=]\s*"?`

function findLinks(pattern: string): string[] {
  const inText = new RegExp(pattern, 'g')
  return [...code.values()].flatMap((text) => [...text.matchAll(inText)].map(([, link]) => link))
}

test('every link in the code leads to a page', () => {
  const links = findLinks(`(?:${before})(?:path)?['"\`]?(/[^'"\`\\s?]*)`)
  // Which page an address names cannot be read here when that is chosen as the app runs.
  const whole = links
    .map((link) => link.replace(/\/\$\{[^}]*[iI]d\}/g, '/any'))
    .filter((link) => !/\$|\/$/.test(link))
  expect(whole.filter((link) => !knownPagePaths.has(resolveRoute(link).split('?')[0]))).toEqual([])
})

test('every notification of the server leads to a page', () => {
  const types = [...code].flatMap(([file, text]) =>
    file.startsWith('server/') ? [...text.matchAll(/targetType: '(\w+)'/g)].map(([, type]) => type) : [],
  )
  const leadsOn = (type: string) =>
    knownPagePaths.has(resolveRoute(notificationTargetLink(type, 'any')).split('?')[0])
  // Who has written a comment is told of the page on which it stands.
  expect(types.filter((type) => !leadsOn(type) && type !== 'COMMENT')).toEqual([])
})

/** The file of each page. */
const pageFiles = new Map(
  [...code].flatMap(([table, text]) =>
    [...text.matchAll(/'([\w/-]+)': page\(\s*\(\) => import\('(.+?)'\)/g)].map(([, page, file]) => [
      `/${page}`,
      posix.join(table, '..', file),
    ]),
  ),
)

/** A file and all that it is made of. */
function listParts(file: string, found = new Set<string>()): Set<string> {
  if (!code.has(file) || found.has(file) || file.endsWith('/pages.ts')) return found
  found.add(file)
  for (const [, name] of code.get(file)!.matchAll(/ from '((?:\.|@\/)[^']+)'/g)) {
    const part = name.startsWith('.') ? posix.join(file, '..', name) : name.replace('@', 'src')
    listParts(code.has(part) ? part : `${part}.ts`, found)
  }
  return found
}

/** Undefined for a page that hands its query on as a whole. */
function listNamesRead(page: string): string[] | undefined {
  const readers = [...listParts(pageFiles.get(page)!)]
    .map((file) => code.get(file)!)
    .filter((text) => text.includes('usePageQuery()'))
  if (readers.some((text) => /usePageQuery\(\)[,)]|\bquery[,)]/.test(text))) return
  return readers.flatMap((text) => [
    ...[...text.matchAll(/\{ (.+) \} = (?:usePageQuery\(\)|query)$/gm)].flatMap(([, names]) =>
      names.split(', ').map((name) => name.split(/[: ]/)[0]),
    ),
    ...[...text.matchAll(/\b(?:usePageQuery\(\)|query)\.(\w+)/g)].map(([, name]) => name),
  ])
}

/** Our pages do without these, which the web front end reads at the same addresses. */
const unread = ['action', 'name', 'paymentSuccess', 'prefill']

test('a link gives a page the query names that this reads', () => {
  const links = findLinks(`(?:${before}|=>\\s*)(?:path)?['"\`]?(/[^'"\`\\s]+\\?[^'"\`\\s]+)`)
  const faults = links.filter((link) => {
    const [page, query] = resolveRoute(link.replace(/\$\{[^}]*\}?/g, 'any')).split('?')
    const read = pageFiles.has(page) && listNamesRead(page)
    const given = [...query.matchAll(/(?:^|&)(\w+)=/g)].map(([, name]) => name)
    return read && given.some((name) => ![...read, ...unread].includes(name))
  })
  expect(faults).toEqual([])
})
