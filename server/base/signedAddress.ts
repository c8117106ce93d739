import { createHmac, randomBytes } from 'node:crypto'
import type { Context } from 'hono'

const secret = randomBytes(32)
const sign = (userId: string, fileId: string) =>
  createHmac('sha256', secret).update(`${userId}\n${fileId}`).digest('hex')

/** A player sends no session, so the address itself proves whom it was given to. This is its query. */
export const signFor = (userId: string, fileId: string) =>
  String(new URLSearchParams({ user: userId, sign: sign(userId, fileId) }))

/** Whom the address of this file was given to; undefined when it is forged. */
export function readSigned(c: Context, fileId: string): string | undefined {
  const { user = '', sign: given } = c.req.query()
  return given === sign(user, fileId) ? user : undefined
}
