import {
  type Account,
  accounts,
  addAccount,
  findAccount,
  needUser,
  renewSession,
  startSession,
} from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { sumLedger } from '@server/base/ledger'
import { readBody, readText } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { getCoins } from '@server/payments/coins'
import { type Context, Hono } from 'hono'
import type { GuestSession, LedgerScope } from '@/core/purchaseIdentity/guestIdentity'

interface Guest {
  contextId: string
  credential: string
  /** Where the guest's first purchase was made, and so all others. */
  ledgerScope?: LedgerScope
}

export const guests = keep((): Guest[] => [])

const testPrefix = 'sandbox:'

/** Test purchases belong to a shadow of the buyer, so that no other part of the server can mistake them. */
export function findLedgerAccount(userId: string, ledgerScope: LedgerScope): Account {
  if (ledgerScope === 'PRODUCTION') return findAccount(userId)!
  const id = testPrefix + userId
  return findAccount(id) ?? addAccount({ id, phone: '', nickname: '沙盒测试', isGuest: true, isTest: true })
}

export const isShadow = (accountId: string) => accountId.startsWith(testPrefix)

/** The account or guest behind a shadow. */
export const toReference = (accountId: string) => accountId.replace(testPrefix, '')

export const environmentOf = (ledgerScope: LedgerScope) =>
  ledgerScope === 'SANDBOX' ? ('Sandbox' as const) : ('Production' as const)

export function needGuest(body: Record<string, unknown>): Guest {
  const guest = guests.records.find(
    ({ contextId, credential }) => contextId === body.contextId && credential === body.credential,
  )
  if (!guest) throw new Refusal('游客购买凭据无效', 401, 401)
  return guest
}

export interface Buyer {
  id: string
  guest?: Guest
}

/** Each call has two addresses: one for accounts, one for guests, who prove themselves in the body. */
export async function readBuyer(c: Context): Promise<{ buyer: Buyer; body: Record<string, unknown> }> {
  const body = await readBody(c)
  if (!c.req.path.includes('/guest/')) return { buyer: { id: needUser(c).id }, body }
  const guest = needGuest(body)
  return { buyer: { id: guest.contextId, guest }, body }
}

const toGuestSession = (
  contextId: string,
  ledgerScope: LedgerScope,
  tokens: Pick<GuestSession, 'accessToken' | 'refreshToken'>,
): GuestSession => ({ ...tokens, userId: contextId, identityKind: 'APPLE_IAP_GUEST', ledgerScope })

export function openGuestSession(guest: Guest, ledgerScope = guest.ledgerScope ?? 'PRODUCTION') {
  guest.ledgerScope ??= ledgerScope
  const { contextId } = guest
  return toGuestSession(
    contextId,
    guest.ledgerScope,
    startSession(findLedgerAccount(contextId, guest.ledgerScope).id),
  )
}

export const routes = new Hono()

routes.post('/apple-iap/guest/context', (c) => {
  const contextId = crypto.randomUUID()
  const credential = crypto.randomUUID() + crypto.randomUUID()
  guests.records.push({ contextId, credential })
  addAccount({
    id: contextId,
    phone: '',
    nickname: '游客',
    interestGuideCompleted: true,
    isGuest: true,
  })
  return c.json(success({ contextId, appAccountToken: contextId, credential }))
})

routes.post('/apple-iap/guest/session', async (c) =>
  c.json(success(openGuestSession(needGuest(await readBody(c))))),
)

routes.post('/apple-iap/guest/refresh', async (c) => {
  const tokens = renewSession((await readBody(c)).refreshToken)
  const guest = guests.records.find(({ contextId }) => contextId === tokens.userId.replace(testPrefix, ''))
  if (!guest) throw new Refusal('游客购买凭据无效', 401, 401)
  const { accessToken, refreshToken } = tokens
  return c.json(success(toGuestSession(guest.contextId, guest.ledgerScope!, { accessToken, refreshToken })))
})

function describeBalance({ id }: Account) {
  const ledgerScope: LedgerScope = id.startsWith(testPrefix) ? 'SANDBOX' : 'PRODUCTION'
  return {
    balance: getCoins(id),
    totalRecharged: sumLedger(id, 'coin', 'coin_recharge'),
    ledgerScope,
    environment: environmentOf(ledgerScope),
  }
}

routes.get('/apple-iap/guest/balance', (c) => c.json(success(describeBalance(needUser(c)))))
routes.get('/apple-iap/sandbox/balance', (c) =>
  c.json(success(describeBalance(findLedgerAccount(needUser(c).id, 'SANDBOX')))),
)

// ---------- Signing in to a guest's account with Apple ----------

const describeBinding = ({ id, identities }: Account) => ({
  userId: id,
  accountReference: id,
  available: true,
  appleLinked: Boolean(identities.apple),
})

function needGuestUser(c: Context): Account {
  const user = needUser(c)
  if (!user.isGuest) throw new Refusal('当前账号不是游客购买账号', 403, 403)
  return user
}

routes.get('/auth/guest/apple-binding', (c) => c.json(success(describeBinding(needGuestUser(c)))))

routes.post('/auth/guest/apple-binding', async (c) => {
  const user = needGuestUser(c)
  const { authorizationCode, expectedUserId } = await readBody(c)
  const identity = readText(authorizationCode)
  if (expectedUserId !== user.id || !identity) throw new Refusal('Apple 授权已失效，请重试')
  const isTaken = accounts.records.some((account) => account.identities.apple === identity)
  if (isTaken || user.identities.apple) throw new Refusal('该 Apple 身份已关联其他账号', 409, 409)
  user.identities.apple = identity
  return c.json(success({ success: true, ...describeBinding(user) }))
})
