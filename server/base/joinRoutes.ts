import { Hono } from 'hono'

/** Several routers as one. The first route that fits a call answers it. */
export function joinRoutes(...routers: Hono[]): Hono {
  const joined = new Hono()
  for (const routes of routers) joined.route('/', routes)
  return joined
}
