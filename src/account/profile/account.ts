import { maskEmail, maskPhone } from '@/core/format'
import { recordReader } from '@/core/server/recordReader'

/** The server's record of the person who asks for it. */
export interface AccountRecord {
  id?: string | number
  phone?: string | null
  email?: string | null
  nickname?: string | null
  avatar?: string | null
  bio?: string | null
  gender?: string
  birthday?: string | null
  interestCategories?: string[]
  interestGuideCompleted?: boolean
  identityVerified?: boolean
  /** Any of the three says that WeChat is bound. */
  openId?: string | null
  unionId?: string | null
  wechatOpenId?: string | null
  paymentPasswordSet?: boolean
  memberLevel?: string | null
  memberExpire?: string | null
  roles?: { roleType?: string; bindId?: string | null }[]
}

/** What the pages that change an account show of it. */
export interface AccountProfile {
  /** Masked, as is the e-mail address. */
  phone: string
  phoneFull: string
  email: string
  nickname: string
  avatar: string
  bio: string
  gender?: string
  birthday: string
  interests: string[]
  identityVerified: boolean
  paymentPasswordSet: boolean
}

export const toAccountProfile = (account: AccountRecord): AccountProfile => ({
  phone: maskPhone(account.phone),
  phoneFull: account.phone ?? '',
  email: maskEmail(account.email),
  nickname: account.nickname ?? '',
  avatar: account.avatar ?? '',
  bio: account.bio ?? '',
  gender: account.gender,
  birthday: (account.birthday ?? '').slice(0, 10),
  interests: Array.isArray(account.interestCategories) ? account.interestCategories : [],
  identityVerified: Boolean(account.identityVerified),
  paymentPasswordSet: Boolean(account.paymentPasswordSet),
})

/** How the assistant 云竹 addresses the person. */
export interface PreferredName {
  name?: string
  /** "asked" when the person has told it a name. */
  source: 'nickname' | 'asked'
  nickname: string
  nicknameUsable: boolean
}

export interface NotifySetting {
  key: string
  label: string
  icon: string
  value: boolean
}

export const toNotifySetting = recordReader<NotifySetting>({ key: '', label: '', icon: 'bell', value: false })
