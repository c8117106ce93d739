import { createHmac, randomBytes } from 'node:crypto'
import type { Context } from 'hono'

const secret = randomBytes(32)
const lifetime = 12 * 60 * 60_000

const sign = (userId: string, fileId: string, until: string) =>
  createHmac('sha256', secret).update([userId, fileId, until].join('\n')).digest('hex')

/** A player sends no session, so the address itself proves whom it was given to. This is its query. */
export function signFor(userId: string, fileId: string): string {
  const until = String(Date.now() + lifetime)
  return String(new URLSearchParams({ user: userId, until, sign: sign(userId, fileId, until) }))
}

/** Whom the address of this file was given to; undefined when it is forged or too old. */
export function readSigned(c: Context, fileId: string): string | undefined {
  const { user = '', until = '', sign: given } = c.req.query()
  return given === sign(user, fileId, until) && Number(until) > Date.now() ? user : undefined
}
