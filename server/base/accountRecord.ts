/** The one record of a person. What only one area knows of them is a part of it: see `addAccountPart`. */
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
  /** Known from the identity check. Who was verified without it is an adult. */
  comesOfAgeAt?: string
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
  /** Owns somebody's test purchases, and may do nothing but use them. */
  isTest?: boolean
  /** Has asked for the account to be deleted, and may think again until then. */
  deletion?: { reason: string; expireAt: string }
  createdAt: string
}

export type IdentityProvider = 'wechat' | 'qq' | 'apple'

export const providerNames: Record<IdentityProvider, string> = { wechat: '微信', qq: 'QQ', apple: 'Apple' }
