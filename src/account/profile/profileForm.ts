import { assertInterestsSaved, interestCategories, watchPerson } from '@/auth/interests'
import { getCurrentUser, type SessionUser, storeCurrentUser } from '@/core/session/session'
import { accountApi } from './accountApi'

export interface ProfileForm {
  avatar: string
  nickname: string
  bio: string
  interests: string[]
}

export const longestNickname = 20
export const longestBio = 200
export const mostInterests = 5

export async function loadProfileForm(): Promise<ProfileForm> {
  const { avatar, nickname, bio, interests } = await accountApi.getProfile()
  return { avatar, nickname, bio, interests: interests.slice(0, mostInterests) }
}

/** Our topics, and after them what the account has brought along for as long as it stays chosen. */
export const listInterestChoices = (chosen: string[]) =>
  [...new Set([...interestCategories.map(({ label }) => label), ...chosen])].map((label) => ({
    key: label,
    label,
    disabled: chosen.length >= mostInterests && !chosen.includes(label),
  }))

export function checkProfileForm({ nickname, bio }: ProfileForm) {
  const errors: { nickname?: string; bio?: string } = {}
  if (!nickname.trim()) errors.nickname = '请输入昵称'
  else if (nickname.length > longestNickname) errors.nickname = '昵称不能超过20个字'
  if (bio.length > longestBio) errors.bio = '简介不能超过200个字'
  return errors
}

export async function saveProfileForm({ interests, ...texts }: ProfileForm): Promise<void> {
  const isSamePerson = watchPerson()
  const saved = await accountApi.updateProfile({
    ...texts,
    interestCategories: interests,
    interestGuideCompleted: true,
  })
  if (!isSamePerson()) return
  const { nickname, avatar, bio } = saved
  assertInterestsSaved(saved as SessionUser, getCurrentUser()?.id)
  const changed = Object.entries({ nickname, avatar, bio }).filter(([, value]) => typeof value === 'string')
  storeCurrentUser({ ...getCurrentUser(), ...Object.fromEntries(changed) })
}
