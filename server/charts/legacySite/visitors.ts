import { keep } from '@server/base/records'
import type { Context } from 'hono'
import { getCookie, setCookie } from 'hono/cookie'
import { listOldCharts } from './oldCharts'

export const siteHost = 'www.paipan.example.com'

const cookieOptions = { path: `/api/v1/dev/sites/${siteHost}`, httpOnly: true }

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

/**
 * Whoever enters without a token is a guest, also on a phone where somebody was signed in before. A guest who has signed
 * in, mostly in order to buy, brings their charts along.
 */
export function admitVisitor(c: Context): void {
  const token = c.req.query('token') ?? ''
  const userId = tokens.records.get(token)
  if (userId) for (const chart of listOldCharts(findGuest(c))) chart.ownerId = userId
  setCookie(c, 'paipan_visitor', token, cookieOptions)
}

export const findVisitor = (c: Context) => tokens.records.get(getCookie(c, 'paipan_visitor') ?? '')

/** Marks the phone when it has no mark yet. The prefix keeps a made-up cookie from naming an account. */
function findGuest(c: Context): string {
  const mark = getCookie(c, 'paipan_guest') ?? crypto.randomUUID()
  setCookie(c, 'paipan_guest', mark, cookieOptions)
  return `guest:${mark}`
}

export const findOwner = (c: Context) => findVisitor(c) ?? findGuest(c)
