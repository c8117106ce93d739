import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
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

test('every link in the code leads to a page', () => {
  const inText =
    /(?:\b(?:navigate|openPage|tryPage|redirectPage|relaunchPage|returnTo|goBackOr)\(|\b(?:\w*[lL]ink|\w*[hH]ref|page|route)['"]?\s*[:=]\s*"?)(?:path)?['"`]?(\/[^'"`\s?]*)/g
  const links = ['src', 'server'].flatMap((root) =>
    readdirSync(root, { recursive: true, encoding: 'utf8' })
      .filter((file) => /\.(ts|vue)$/.test(file) && !/\.test\.ts$|gallery/.test(file))
      .flatMap((file) =>
        [...readFileSync(`${root}/${file}`, 'utf8').matchAll(inText)].map(([, link]) => link),
      ),
  )
  // Which page an address names cannot be read here when that is chosen as the app runs.
  const whole = links
    .map((link) => link.replace(/\/\$\{[^}]*[iI]d\}/g, '/any'))
    .filter((link) => !/\$|\/$/.test(link))
  expect(whole.filter((link) => !knownPagePaths.has(resolveRoute(link).split('?')[0]))).toEqual([])
})
