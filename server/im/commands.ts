import { Refusal } from '@server/base/answers'
import { readText, readWhole } from '@server/base/readBody'
import { countBytes, groupTextLimits } from '@/im/groupTexts'
import type { ChatCommands, ChatTarget } from '@/platform/chat/chatService'
import { describeChatPerson, describeGroup, describeMessage, listConversations } from './describe'
import { answerRequest, listRequestsTo } from './friends'
import { audienceOf, changeGroup, changeSeat, findSeat, listGroupsOf, needGroup } from './groups'
import {
  changeStanding,
  clearConversation,
  listMessages,
  markRead,
  readMessageText,
  storeMessage,
  toGroup,
  toPeer,
} from './messages'
import { sendToPerson } from './relation'
import { enterRoom, leaveRoom } from './rooms'

type Given = Record<string, unknown>
type Commands = {
  [Name in keyof ChatCommands]: (userId: string, given: Given) => Awaited<ReturnType<ChatCommands[Name]>>
}

const pageSize = 100

/** A person is always open to one, as only one's own messages with them are read; a group only to its members. */
function needTarget(userId: string, given: unknown): ChatTarget {
  const { type, id } = Object(given)
  return type === 'GROUP' ? toGroup(needGroup(readText(id), userId).group.id) : toPeer(readText(id))
}

function needConversation(userId: string, conversationId: unknown): ChatTarget {
  const [, type, id] = /^(C2C|GROUP)(.+)$/.exec(readText(conversationId)) ?? []
  if (!id) throw new Refusal('会话不存在', 404, 404)
  return needTarget(userId, { type, id })
}

/** For what only the owner may do, and to anybody but themselves. */
function needOtherMember(ownerId: string, { groupId, userId }: Given) {
  const { group, seat: own } = needGroup(readText(groupId), ownerId, ['Owner'])
  const seat = findSeat(group, readText(userId))
  if (!seat || seat === own) throw new Refusal('对方不是本群的成员', 404, 404)
  return { group, own, seat }
}

function readWithin(value: unknown, name: string, bytes: number): string {
  const text = readText(value)
  if (countBytes(text) > bytes) throw new Refusal(`${name}不能超过 ${bytes} 字节`)
  return text
}

/** What the chat service does for somebody who is signed in to it. */
export const commands: Commands = {
  sendText(userId, given) {
    const [to, said] = [needTarget(userId, given.to), { text: readMessageText(given.text) }]
    const message =
      to.type === 'GROUP'
        ? storeMessage(userId, to, said, audienceOf(needGroup(to.id, userId).group))
        : sendToPerson(userId, to.id, said)
    return describeMessage(message, userId)
  },
  getMessages(userId, { of, nextReqMessageID }) {
    const all = listMessages(userId, needTarget(userId, of))
    const end = nextReqMessageID
      ? Math.max(
          0,
          all.findIndex(({ id }) => id === nextReqMessageID),
        )
      : all.length
    const start = Math.max(0, end - pageSize)
    return {
      messageList: all.slice(start, end).map((message) => describeMessage(message, userId)),
      nextReqMessageID: start ? all[start].id : '',
      isCompleted: !start,
    }
  },
  markRead: (userId, { of }) => markRead(userId, needTarget(userId, of)),

  getConversations: listConversations,
  pinConversation: (userId, { conversationId, isPinned }) =>
    changeStanding(userId, needConversation(userId, conversationId), { isPinned: isPinned === true }),
  muteConversation: (userId, { of, isMuted }) =>
    changeStanding(userId, needTarget(userId, of), { isMuted: isMuted === true }),
  deleteConversation: (userId, { conversationId }) =>
    clearConversation(userId, needConversation(userId, conversationId)),

  joinRoom: (userId, { groupId }) => enterRoom(readText(groupId), userId),
  quitGroup(userId, { groupId }) {
    if (leaveRoom(readText(groupId), userId)) return
    const { seat } = needGroup(readText(groupId), userId)
    if (seat.role === 'Owner') throw new Refusal('群主须先转让或解散群聊')
    changeSeat(seat, { hasLeft: true })
  },
  getGroups: (userId) => listGroupsOf(userId).map((group) => describeGroup(group, userId)),
  getGroup: (userId, { groupId }) => describeGroup(needGroup(readText(groupId), userId).group, userId),
  getMembers(userId, { groupId, offset, count }) {
    const start = readWhole(offset, 0, Number.POSITIVE_INFINITY) ?? 0
    return needGroup(readText(groupId), userId)
      .group.members.slice(start, start + (readWhole(count, 1, pageSize) ?? pageSize))
      .map(({ userId, role, nameCard }) => ({ ...describeChatPerson(userId), role, nameCard }))
  },
  updateGroup(userId, { groupId, changes }) {
    const { group } = needGroup(readText(groupId), userId, ['Owner', 'Admin'])
    const { name = group.name, notification = group.notification } = Object(changes)
    if (!readText(name)) throw new Refusal('群聊名称不能为空')
    changeGroup(group, {
      name: name === group.name ? name : readWithin(name, '群聊名称', groupTextLimits.name),
      notification: readWithin(notification, '群公告', groupTextLimits.notice),
    })
  },
  setNameCard: (userId, { groupId, nameCard }) =>
    changeSeat(needGroup(readText(groupId), userId).seat, { nameCard: readWithin(nameCard, '群昵称', 60) }),
  setAdmin: (userId, given) =>
    changeSeat(needOtherMember(userId, given).seat, { isAdmin: given.isAdmin === true }),
  changeOwner(userId, given) {
    const { group, own, seat } = needOtherMember(userId, given)
    changeSeat(own, { isAdmin: false })
    changeGroup(group, { ownerId: seat.userId })
  },
  removeMember: (userId, given) => changeSeat(needOtherMember(userId, given).seat, { hasLeft: true }),
  dismissGroup: (userId, { groupId }) =>
    changeGroup(needGroup(readText(groupId), userId, ['Owner']).group, { isDismissed: true }),

  getFriendApplications: (userId) =>
    listRequestsTo(userId).map(({ userId: fromId, wording, createdAt }) => ({
      ...describeChatPerson(fromId),
      wording,
      time: Date.parse(createdAt) / 1000,
    })),
  answerFriendApplication: (userId, given) =>
    answerRequest(userId, readText(given.userId), given.accepts === true),
  markFriendApplicationsRead() {}, // nothing here counts them
}
