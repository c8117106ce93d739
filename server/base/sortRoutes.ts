import type { RouterRoute } from 'hono/types'

/** What runs before the answer and then hands on, as `routes.use` adds it. */
export const isMiddleware = ({ handler }: RouterRoute) => handler.length > 1

/** A fixed word, then a parameter with a pattern, then any parameter, then "*". */
function rankSegment(segment: string): number {
  if (segment.startsWith(':')) return segment.includes('{') ? 2 : 3
  return segment.includes('*') ? 4 : 1
}

const rank = (route: RouterRoute) =>
  route.method === 'ALL' && isMiddleware(route) ? '0' : route.path.split('/').map(rankSegment).join('')

/**
 * The first route that fits a call answers it, so the most exact ones come first, judged from the left:
 * "/circles/my" stands before "/circles/:id" in whichever folders the two lie.
 */
export const sortRoutes = (routes: RouterRoute[]): RouterRoute[] =>
  routes
    .map((route) => ({ route, rank: rank(route) }))
    .sort((one, other) => Number(one.rank > other.rank) - Number(one.rank < other.rank))
    .map(({ route }) => route)
