import { describePerson } from '@server/base/accounts'
import {
  type ChatTarget,
  elementTypes,
  mutedRemindType,
  type SdkConversation,
  type SdkGroup,
  type SdkMessage,
  type SdkPerson,
  toConversationId,
} from '@/platform/chat/chatService'
import { remarkOn } from './friends'
import { findGroup, findSeat, type Group, listGroupsOf } from './groups'
import type { StoredMessage } from './messageRecord'
import { isRead, listMessages, listPeers, listUnread, standingOf, targetFor, toGroup } from './messages'

// The records as the chat service gives them to one person.

const largestGroup = 2000

export function describeChatPerson(userId: string): SdkPerson {
  const { nickname, avatar } = describePerson(userId)
  return { userID: userId, nick: nickname, avatar }
}

export const summarize = ({ text, image }: StoredMessage) => text ?? (image ? '[图片]' : '[自定义消息]')

export function describeMessage(message: StoredMessage, userId: string): SdkMessage {
  const { id, fromId, to, text, image, data, sentAt } = message
  const { nick, avatar } = describeChatPerson(fromId)
  return {
    ID: id,
    conversationID: toConversationId(targetFor(userId, message)),
    conversationType: to.type,
    type: elementTypes[image ? 'image' : data ? 'custom' : 'text'],
    from: fromId,
    to: to.id,
    flow: fromId === userId ? 'out' : 'in',
    time: sentAt / 1000,
    nick,
    nameCard: to.type === 'GROUP' ? findSeat(findGroup(to.id), fromId)?.nameCard : undefined,
    avatar,
    isPeerRead: isRead(message),
    payload: { text, data, imageInfoArray: image && [image] },
  }
}

export function describeGroup(group: Group, userId: string): SdkGroup {
  const { id, name, avatar, notification, ownerId, members } = group
  const { role, nameCard } = findSeat(group, userId) ?? {}
  return {
    groupID: id,
    name,
    avatar,
    notification,
    ownerID: ownerId,
    memberCount: members.length,
    maxMemberCount: largestGroup,
    selfInfo: { role, nameCard },
  }
}

/** Nothing for one in which there is nothing to read, unless the person has pinned or muted it. */
function describeConversation(userId: string, target: ChatTarget, profile: Partial<SdkConversation>) {
  const { conversationId, isPinned, isMuted, isDeleted } = standingOf(userId, target)
  const last = listMessages(userId, target).at(-1)
  if (!last && (isDeleted || !(isPinned || isMuted))) return []
  const shown = last && describeMessage(last, userId)
  const conversation: SdkConversation = {
    conversationID: conversationId,
    type: target.type,
    ...profile,
    unreadCount: listUnread(userId, target).length,
    isPinned,
    messageRemindType: isMuted ? mutedRemindType : 'AcceptAndNotify',
    lastMessage: shown && {
      type: shown.type,
      lastTime: shown.time,
      messageForShow: summarize(last),
      fromAccount: shown.from,
      nick: shown.nameCard || shown.nick,
    },
  }
  return [conversation]
}

export const listConversations = (userId: string): SdkConversation[] => [
  ...listPeers(userId).flatMap((peer) =>
    describeConversation(userId, peer, {
      userProfile: describeChatPerson(peer.id),
      remark: remarkOn(userId, peer.id),
    }),
  ),
  ...listGroupsOf(userId).flatMap((group) =>
    describeConversation(userId, toGroup(group.id), { groupProfile: describeGroup(group, userId) }),
  ),
]
