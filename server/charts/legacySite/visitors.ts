import { keep } from '@server/base/records'
import type { Context } from 'hono'
import { getCookie, setCookie } from 'hono/cookie'

export const siteHost = 'www.paipan.example.com'

/** The account of each token that the app was given for the old site. */
const tokens = keep(() => new Map<string, string>())

export function buildEntryUrl(userId: string | undefined, place: Record<string, string>): string {
  const query = new URLSearchParams(place)
  if (userId) {
    const token = crypto.randomUUID()
    tokens.records.set(token, userId)
    query.set('token', token)
  }
  return `https://${siteHost}/vexoApp.php${query.size ? `?${query}` : ''}`
}

/** Whoever enters without a token is a guest, also on a phone where somebody was signed in before. */
export const admitVisitor = (c: Context) =>
  setCookie(c, 'paipan_visitor', c.req.query('token') ?? '', {
    path: `/api/v1/dev/sites/${siteHost}`,
    httpOnly: true,
  })

export const findVisitor = (c: Context) => tokens.records.get(getCookie(c, 'paipan_visitor') ?? '')
