import type { SdkGroup, SdkGroupMember } from '@/platform/chat/chatService'
import type { Conversation } from './conversation'
import { shortId } from './names'

export type GroupRole = 'owner' | 'admin' | 'member'

export interface GroupMember {
  id: string
  nickname: string
  avatar: string
  role: GroupRole
}

export interface GroupDetail {
  id: string
  name: string
  avatar: string
  memberCount: number
  notice?: string
  myRole: GroupRole
  ownerId: string
}

export interface GroupSettings {
  myNickname: string
  isMuted: boolean
  isPinned: boolean
}

export interface GroupSummary extends GroupDetail, Omit<GroupSettings, 'myNickname'> {
  maxMembers?: number
  lastMessage?: Conversation['lastMessage']
  unreadCount: number
}

export function normalizeGroupRole(role = ''): GroupRole {
  const name = role.toLowerCase()
  return name === 'owner' || name === 'admin' ? name : 'member'
}

const roleLabels = { owner: '群主', admin: '管理员', member: '成员' }
export const getGroupRoleLabel = (role: GroupRole) => roleLabels[role]

export const groupRoleIcons: Partial<Record<GroupRole, string>> = { owner: 'crown', admin: 'shield' }

export const groupPermissionsFor = (role: GroupRole) => ({
  /** And the name. */
  canUpdateNotice: role !== 'member',
  /** Make them admins, hand the group over to them, remove them. */
  canManageMembers: role === 'owner',
})

export const toGroupMember = ({
  userID,
  nameCard,
  nick,
  avatar = '',
  role,
}: SdkGroupMember): GroupMember => ({
  id: userID,
  nickname: nameCard || nick || shortId(userID),
  avatar,
  role: normalizeGroupRole(role),
})

export const toGroupDetail = (group: SdkGroup): GroupDetail => ({
  id: group.groupID,
  name: group.name || group.groupID,
  avatar: group.avatar ?? '',
  memberCount: group.memberCount ?? group.memberNum ?? 0,
  notice: group.notification || undefined,
  myRole: normalizeGroupRole(group.selfInfo?.role),
  ownerId: group.ownerID ?? '',
})

/** A group in which nothing was said may have no conversation. */
export function toGroupSummary(group: SdkGroup, conversations: Conversation[]): GroupSummary {
  const own = conversations.find(({ type, targetId }) => type === 'group' && targetId === group.groupID)
  return {
    ...toGroupDetail(group),
    maxMembers: group.maxMemberCount,
    lastMessage: own?.lastMessage.time ? own.lastMessage : undefined,
    unreadCount: own?.unreadCount ?? 0,
    isPinned: own?.isPinned ?? false,
    isMuted: own?.isMuted ?? false,
  }
}
