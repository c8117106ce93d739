import { formatPartnerDate } from '@/core/format'
import { seededAvatarUrl } from '@/ui/seededAvatar'

export interface ServerBlock {
  id: string | number
  blockedUserId: string
  blockedUser: { id?: string; nickname?: string; avatar?: string } | null
  createdAt: string
}

export interface BlockedUser {
  /** Of the entry, not of the person. */
  id: string | number
  userId: string
  nickname: string
  avatar: string
  blockedAt: string
}

export function toBlockedUser({
  id = '',
  blockedUser,
  blockedUserId = '',
  createdAt = '',
}: Partial<ServerBlock>): BlockedUser {
  const userId = blockedUser?.id ?? blockedUserId
  return {
    id: id !== '' && Number.isFinite(Number(id)) ? Number(id) : id,
    userId,
    nickname: blockedUser?.nickname || '未知用户',
    avatar: blockedUser?.avatar || seededAvatarUrl(userId || id),
    blockedAt: formatPartnerDate(createdAt),
  }
}
