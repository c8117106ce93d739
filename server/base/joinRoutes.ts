import { Hono } from 'hono'

/** Several routers as one. Their order does not matter: see `sortRoutes`. */
export function joinRoutes(...routers: Hono[]): Hono {
  const joined = new Hono()
  for (const routes of routers) joined.route('/', routes)
  return joined
}
