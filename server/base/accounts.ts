import type { Context } from 'hono'
import { isSandboxUseAllowed } from '@/core/purchaseIdentity/endpoints'
import type { Account } from './accountRecord'
import { Refusal } from './answers'
import { authors } from './authors'
import { fellows } from './fellows'
import { notify } from './notify'
import { newcomerId, people } from './people'
import { daysAgo, keep } from './records'

export * from './accountRecord'
export * from './people'

export interface Session {
  id: string
  userId: string
  accessToken: string
  /** Begins with the id of the session. */
  refreshToken: string
  expiresAt: number
  /** Nobody who has been away so long is still signed in. */
  renewableUntil: number
  /** The refresh token before this one, for an app that has not got the answer. */
  replaced?: { refreshToken: string; until: number }
}

const accessLifetime = 30 * 60_000
const refreshLifetime = 30 * 24 * 60 * 60_000
const refreshGrace = 2 * 60_000

const blankAccount: Omit<Account, 'id' | 'phone' | 'nickname' | 'createdAt'> = {
  password: '',
  avatar: '',
  bio: '',
  identityVerified: false,
  paymentPasswordSet: false,
  interestCategories: [],
  interestGuideCompleted: false,
  memberLevel: 'NONE',
  memberExpire: null,
  roles: [],
  identities: {},
}

export const accounts = keep((): Account[] =>
  [...people, ...authors, ...fellows].map((person, index) => ({
    ...structuredClone({ ...blankAccount, password: 'modeng123', interestGuideCompleted: true }),
    createdAt: daysAgo(person.id === newcomerId ? 0 : 420 + index * 17),
    ...structuredClone(person),
  })),
)

const sessions = keep((): Session[] => [])

/** Adds somebody who has not chosen any interests yet. */
export function addAccount(given: Partial<Account> & { phone: string }): Account {
  const nickname = `墨友${given.phone.slice(-4) || Math.random().toString().slice(2, 6)}`
  const account = {
    ...structuredClone(blankAccount),
    id: crypto.randomUUID(),
    nickname,
    createdAt: daysAgo(0),
    ...given,
  }
  accounts.records.push(account)
  return account
}

export const findAccount = (id: string) => accounts.records.find((account) => account.id === id)

/** For an id that comes from outside. */
export function needAccount(id: string): Account {
  const account = findAccount(id)
  if (!account) throw new Refusal('用户不存在', 404, 404)
  return account
}

/** Somebody who came by WeChat, QQ or Apple has no phone here. */
export const findByPhone = (phone = '') =>
  accounts.records.find((account) => phone && account.phone === phone)

/** Takes back the wish to have the account deleted, if there is one. */
export function keepAccount(account: Account): void {
  if (!account.deletion) return
  delete account.deletion
  notify(account.id, {
    type: 'SYSTEM',
    title: '注销申请已撤销',
    content: '账号已恢复正常，内容与权益都还在。',
  })
}

export function removeAccount(userId: string): void {
  endSessions(userId)
  accounts.records = accounts.records.filter(({ id }) => id !== userId)
}

/** The account as its owner gets it: everything but the secrets. */
export function describeAccount({ password, identities, ...account }: Account) {
  return account
}

/** A person as others see them. Records hold only the id, so that a new name or picture shows everywhere. */
export function describePerson(id: string) {
  const { nickname = '已注销的墨友', avatar = '', bio = '' } = findAccount(id) ?? {}
  return { id, nickname, avatar, bio }
}

export const isMember = (account?: Account): boolean =>
  !!account &&
  account.memberLevel !== 'NONE' &&
  (!account.memberExpire || Date.parse(account.memberExpire) > Date.now())

export const hasRole = (account: Account, roleType: string, bindId?: string) =>
  account.roles.some((role) => role.roleType === roleType && (bindId === undefined || role.bindId === bindId))

export function grantRole(account: Account, roleType: string, bindId = account.id): void {
  if (!hasRole(account, roleType, bindId)) account.roles.push({ roleType, bindId })
}

export function startSession(userId: string) {
  const id = crypto.randomUUID()
  const session: Session = { id, userId, ...newTokens(id) }
  sessions.records.push(session)
  return { accessToken: session.accessToken, refreshToken: session.refreshToken }
}

/**
 * A refresh token is replaced by its use. Sent again within a short while, it gets the same answer again; later, one of
 * its two holders is a thief, and the sign-in ends for both.
 */
export function renewSession(refreshToken: unknown) {
  const session = sessions.records.find(({ id }) => String(refreshToken).startsWith(id))
  const isNewest = session?.refreshToken === refreshToken
  const { replaced } = session ?? {}
  const isRepeated = replaced?.refreshToken === refreshToken && Number(replaced?.until) > Date.now()
  if (!session || session.renewableUntil <= Date.now() || !(isNewest || isRepeated)) {
    sessions.records = sessions.records.filter((one) => one !== session)
    throw new Refusal('登录已过期，请重新登录', 401, 401)
  }
  if (isNewest)
    Object.assign(session, newTokens(session.id), {
      replaced: { refreshToken, until: Date.now() + refreshGrace },
    })
  const { userId, accessToken, refreshToken: next } = session
  return { userId, accessToken, refreshToken: next }
}

export const countSessions = (userId: string) =>
  sessions.records.filter((one) => one.userId === userId && one.renewableUntil > Date.now()).length

export const isSessionOpen = (session: Session) => sessions.records.includes(session)

/** Signs the person out on every device. */
export function endSessions(userId: string): void {
  sessions.records = sessions.records.filter((session) => session.userId !== userId)
}

/** For tests: what happens after half an hour. */
export function expireAccessTokens(): void {
  for (const session of sessions.records) session.expiresAt = 0
}

const newTokens = (sessionId: string) => ({
  accessToken: crypto.randomUUID(),
  refreshToken: `${sessionId}.${crypto.randomUUID()}`,
  expiresAt: Date.now() + accessLifetime,
  renewableUntil: Date.now() + refreshLifetime,
})

const readToken = (c: Context) => c.req.header('Authorization')?.replace(/^Bearer /, '')

/** The sign-in that a request comes from. It stays the same record when its tokens are renewed. */
export const findSession = (c: Context) =>
  sessions.records.find(({ accessToken }) => accessToken === readToken(c))

/** Who sent the request; undefined for a visitor. An expired session is refused, so that the app renews it. */
export function currentUser(c: Context): Account | undefined {
  if (!readToken(c)) return undefined
  const session = findSession(c)
  const user = session && session.expiresAt > Date.now() && findAccount(session.userId)
  if (!user) throw new Refusal('登录已过期，请重新登录', 401, 401)
  if (user.isTest && !isForTests(c)) throw new Refusal('测试购买不能用于此处', 403, 403)
  return user
}

/** What was bought for nothing may be used, but it pays nobody and speaks to nobody. */
function isForTests({ req: { path, method } }: Context): boolean {
  const address = path.replace('/api/v1', '')
  return /^\/(apple-iap|auth\/guest)\//.test(address) || isSandboxUseAllowed(address, method)
}

/** Who sent the request; refuses visitors too. */
export function needUser(c: Context): Account {
  const user = currentUser(c)
  if (!user) throw new Refusal('请先登录', 401, 401)
  return user
}
