import type { Context } from 'hono'
import { Refusal } from './answers'
import { authors } from './authors'
import { people } from './people'
import { keep } from './records'

export * from './people'

export interface Account {
  /** A UUID. */
  id: string
  phone: string
  password: string
  nickname: string
  avatar: string
  bio: string
  email?: string
  gender?: string
  birthday?: string
  identityVerified: boolean
  paymentPasswordSet: boolean
  interestCategories: string[]
  interestGuideCompleted: boolean
  memberLevel: string
  memberExpire: string | null
  /** What the person is besides a reader, such as { roleType: "MERCHANT", bindId: "…" }. */
  roles: { roleType: string; bindId: string }[]
  /** What the person is called at WeChat, QQ and Apple. */
  identities: Partial<Record<IdentityProvider, string>>
  /** Has bought something through Apple without signing up. */
  isGuest?: boolean
}

export type IdentityProvider = 'wechat' | 'qq' | 'apple'

interface Session {
  userId: string
  accessToken: string
  refreshToken: string
  expiresAt: number
}

const accessLifetime = 30 * 60_000

const blankAccount: Omit<Account, 'id' | 'phone' | 'nickname'> = {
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
  [...people, ...authors].map((person) => ({
    ...structuredClone({ ...blankAccount, password: 'modeng123', interestGuideCompleted: true }),
    ...structuredClone(person),
  })),
)

const sessions = keep((): Session[] => [])

/** Adds somebody who has not chosen any interests yet. */
export function addAccount(given: Partial<Account> & { phone: string }): Account {
  const nickname = `墨友${given.phone.slice(-4) || Math.random().toString().slice(2, 6)}`
  const account = { ...structuredClone(blankAccount), id: crypto.randomUUID(), nickname, ...given }
  accounts.records.push(account)
  return account
}

export const findAccount = (id: string) => accounts.records.find((account) => account.id === id)

/** The account as its owner gets it: everything but the secrets. */
export function describeAccount({ password, identities, ...account }: Account) {
  return account
}

export function startSession(userId: string) {
  const session: Session = { userId, ...newTokens() }
  sessions.records.push(session)
  return { accessToken: session.accessToken, refreshToken: session.refreshToken }
}

/** Each refresh token works once: the answer holds the next one. */
export function renewSession(refreshToken: unknown) {
  const session = sessions.records.find((one) => one.refreshToken === refreshToken)
  if (!session) throw new Refusal('登录已过期，请重新登录', 401, 401)
  Object.assign(session, newTokens())
  const { userId, accessToken, refreshToken: next } = session
  return { userId, accessToken, refreshToken: next }
}

/** Signs the person out on every device. */
export function endSessions(userId: string): void {
  sessions.records = sessions.records.filter((session) => session.userId !== userId)
}

/** For tests: what happens after half an hour. */
export function expireAccessTokens(): void {
  for (const session of sessions.records) session.expiresAt = 0
}

const newTokens = () => ({
  accessToken: crypto.randomUUID(),
  refreshToken: crypto.randomUUID(),
  expiresAt: Date.now() + accessLifetime,
})

/** Who sent the request; undefined for a visitor. An expired session is refused, so that the app renews it. */
export function currentUser(c: Context): Account | undefined {
  const token = c.req.header('Authorization')?.replace(/^Bearer /, '')
  if (!token) return undefined
  const session = sessions.records.find(({ accessToken }) => accessToken === token)
  const user = session && session.expiresAt > Date.now() && findAccount(session.userId)
  if (!user) throw new Refusal('登录已过期，请重新登录', 401, 401)
  return user
}

/** Who sent the request; refuses visitors too. */
export function needUser(c: Context): Account {
  const user = currentUser(c)
  if (!user) throw new Refusal('请先登录', 401, 401)
  return user
}
