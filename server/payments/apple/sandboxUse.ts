import { needUser, startSession } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { type Context, Hono } from 'hono'
import { findLedgerAccount, toReference } from './buyers'

/** Lets somebody use their test purchases: the ordinary call, made by the shadow that owns them. */
export const routes = new Hono()

async function useAsTest(c: Context) {
  const accountReference = toReference(needUser(c).id)
  const shadow = findLedgerAccount(accountReference, 'SANDBOX')
  const { pathname, search } = new URL(c.req.url)
  const address = pathname.replace(/\/apple-iap\/sandbox\/(guest\/)?use/, '') + search
  const { accessToken } = startSession(shadow.id)
  const answer = await c.var.server.request(address, {
    method: c.req.method,
    headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${accessToken}` },
    body: c.req.method === 'GET' ? undefined : await c.req.text(),
  })
  if (!answer.ok) return answer
  const { data: result = null } = await answer.json()
  const scope = { environment: 'Sandbox', ledgerScope: 'SANDBOX', testOnly: true }
  return c.json(success({ ...scope, accountReference, result }))
}

routes.all('/apple-iap/sandbox/use/*', useAsTest)
routes.all('/apple-iap/sandbox/guest/use/*', useAsTest)
