import { formatChatTime } from '@/core/format'
import { mutedRemindType, type SdkConversation } from '@/platform/chat/chatService'
import { shortId } from './names'

export interface Conversation {
  id: string
  type: 'private' | 'group' | 'service' | 'system'
  targetId: string
  targetName: string
  targetAvatar: string
  memberCount?: number
  unreadCount: number
  isPinned: boolean
  isMuted: boolean
  draft?: string
  updatedAt: string
  lastMessage: { type: string; content: string; senderId: string; senderName?: string; time: string }
}

/** The small flag on the picture of all that is not one person. */
export const conversationTypeIcons: Partial<Record<string, string>> = {
  group: 'users',
  service: 'headphones',
  system: 'bell',
}

const messageKinds: Partial<Record<string, string>> = {
  TIMImageElem: 'image',
  TIMSoundElem: 'voice',
  TIMVideoFileElem: 'video',
  TIMFileElem: 'file',
}

export const toMessageKind = (elementType = '') => messageKinds[elementType] ?? 'text'

function readTarget({ type, userProfile: user, groupProfile: group, remark }: SdkConversation) {
  if (type === 'C2C' && user) {
    const targetName = remark || user.nick || shortId(user.userID)
    return { type: 'private' as const, targetId: user.userID, targetName, targetAvatar: user.avatar ?? '' }
  }
  if (type !== 'GROUP' || !group) return undefined
  return {
    type: 'group' as const,
    targetId: group.groupID,
    targetName: group.name || group.groupID,
    targetAvatar: group.avatar ?? '',
    memberCount: group.memberCount ?? group.memberNum,
  }
}

/** Nothing for one that is neither with a person nor of a group. */
export function toConversation(sent: SdkConversation): Conversation | undefined {
  const target = readTarget(sent)
  if (!target) return undefined
  const { type, lastTime = 0, messageForShow = '', fromAccount = '', nick } = sent.lastMessage ?? {}
  return {
    id: sent.conversationID,
    ...target,
    unreadCount: sent.unreadCount ?? 0,
    isPinned: Boolean(sent.isPinned),
    isMuted: sent.messageRemindType === mutedRemindType,
    draft: sent.draftText || undefined,
    updatedAt: new Date(lastTime * 1000).toISOString(),
    lastMessage: {
      type: toMessageKind(type),
      content: messageForShow,
      senderId: fromAccount,
      senderName: target.type === 'group' ? nick : undefined,
      time: formatChatTime(lastTime * 1000),
    },
  }
}

export const toConversations = (sent: SdkConversation[]) => sent.flatMap((one) => toConversation(one) ?? [])

const kindLabels: Partial<Record<string, string>> = {
  image: '[图片]',
  voice: '[语音消息]',
  video: '[视频]',
  file: '[文件]',
  location: '[位置]',
  card: '[名片]',
}

export function summarizeMessage(last?: Partial<Conversation['lastMessage']>): string {
  const { senderName, type = '', content = '' } = last ?? {}
  return (senderName ? `${senderName}: ` : '') + (kindLabels[type] ?? content)
}
