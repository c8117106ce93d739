import { entryPage } from './pageRegistry'
import { webPathAliases, webPathPatterns } from './webPathTables'

const patterns = webPathPatterns.map(([pattern, page]) => {
  const [, parameter] = pattern.split(/:(\w+)/)
  return { page, parameter, matcher: new RegExp(`^${pattern.replace(/:\w+/, '([^/?]+)')}$`) }
})

/** The page's address for a web path such as "/courses/42?from=feed". Anything else comes back as it is. */
export function resolveRoute(link: string): string {
  const address = link.startsWith('/') ? link : `/${link}`
  const [path, search] = address.split(/\?(.*)/s)
  const query = search === undefined ? '' : `?${search}`

  if (path === '/') return entryPage + query
  const alias = webPathAliases[path]
  if (alias) return alias + query

  for (const { matcher, page, parameter } of patterns) {
    const segment = matcher.exec(path)?.[1]
    if (segment === undefined) continue
    // It has been one segment and stays one value.
    const value = segment.replace(/[&#]/g, encodeURIComponent)
    return `${page}?${parameter}=${value}${query.replace('?', '&')}`
  }
  return address
}

/** The address of a link in the browser, for the `href` that opens it in a new tab or is copied. */
export const hrefOf = (link: string): string =>
  /^https?:\/\//.test(link) ? link : import.meta.env.BASE_URL + resolveRoute(link).replace(/^\/+/, '')
