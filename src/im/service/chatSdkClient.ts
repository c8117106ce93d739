import { readonly } from 'vue'
import { createSessionChangedError, getAccountRevision } from '@/core/session/session'
import type { ChatCommands, ChatTarget, GroupChanges, SdkGroupMember } from '@/platform/chat/chatService'
import {
  chatSdkLoggedIn,
  chatSdkReady,
  conversationsUpdated,
  ensureLogin,
  messagesReadByPeer,
  messagesReceived,
} from './chatSignIn'

type Command<Answer> = (chat: ChatCommands) => Promise<Answer>

/** Signs in when that is needed. No command is given, and no answer handed over, for another account than the one that asked. */
async function ask<Answer>(command: Command<Answer>): Promise<Answer> {
  const account = getAccountRevision()
  const forSameAccount = <T>(value: T): T => {
    if (account !== getAccountRevision()) throw createSessionChangedError()
    return value
  }
  return forSameAccount(await command(forSameAccount(await ensureLogin())))
}

/** For what is not worth a sign-in, nor a word when it fails. */
async function tryIfSignedIn(command: Command<void>): Promise<void> {
  if (chatSdkLoggedIn.value) await ask(command).catch(() => {})
}

const person = (id: string): ChatTarget => ({ type: 'C2C', id })
const group = (id: string): ChatTarget => ({ type: 'GROUP', id })

const largestPage = 100
const mostPages = 100

/** Reads page after page, and lists each member once. */
async function getGroupMemberList(
  groupId: string,
  offset = 0,
  count = largestPage,
): Promise<SdkGroupMember[]> {
  const size = Math.min(Math.max(count, 1), largestPage)
  const members = new Map<string, SdkGroupMember>()
  for (let page = 0; page < mostPages; page++) {
    const before = members.size
    const found = await ask((chat) => chat.getMembers({ groupId, offset: offset + page * size, count: size }))
    for (const member of found) if (!members.has(member.userID)) members.set(member.userID, member)
    if (found.length < size || members.size === before) break
  }
  return [...members.values()]
}

const client = {
  isReady: readonly(chatSdkReady),
  isLoggedIn: readonly(chatSdkLoggedIn),
  ensureLogin: async (): Promise<void> => void (await ensureLogin()),

  /** Each answers what removes the listener; one that is added while a page is set up leaves with it. */
  onMessage: messagesReceived.on,
  onReadByPeer: messagesReadByPeer.on,
  onConversationsUpdated: conversationsUpdated.on,

  sendText: (userId: string, text: string) => ask((chat) => chat.sendText({ to: person(userId), text })),
  getC2CHistory: (userId: string, nextReqMessageID?: string) =>
    ask((chat) => chat.getMessages({ of: person(userId), nextReqMessageID })),
  setC2CRead: (userId: string) => tryIfSignedIn((chat) => chat.markRead({ of: person(userId) })),

  getConversationList: () => ask((chat) => chat.getConversations()),
  pinConversation: (conversationId: string, isPinned: boolean) =>
    ask((chat) => chat.pinConversation({ conversationId, isPinned })),
  setConversationMute: (of: ChatTarget, isMuted: boolean) =>
    ask((chat) => chat.muteConversation({ of, isMuted })),
  deleteConversation: (conversationId: string) => ask((chat) => chat.deleteConversation({ conversationId })),

  /** For a live room. Only a failed sign-in rejects: one may well be in the room already. */
  async joinGroup(groupId: string) {
    if (groupId) await ask((chat) => chat.joinRoom({ groupId }).catch(() => {}))
  },
  async quitGroup(groupId: string) {
    if (groupId) await tryIfSignedIn((chat) => chat.quitGroup({ groupId }))
  },
  async quitGroupStrict(groupId: string) {
    if (!groupId) throw new Error('群聊信息无效，请返回重试')
    await ask((chat) => chat.quitGroup({ groupId }))
  },
  sendGroupText: (groupId: string, text: string) =>
    ask((chat) => chat.sendText({ to: group(groupId), text })),
  getGroupHistory: (groupId: string, nextReqMessageID?: string) =>
    ask((chat) => chat.getMessages({ of: group(groupId), nextReqMessageID })),
  setGroupRead: (groupId: string) => tryIfSignedIn((chat) => chat.markRead({ of: group(groupId) })),
  getGroupProfile: (groupId: string) => ask((chat) => chat.getGroup({ groupId })),
  getGroupMemberList,
  getJoinedGroupList: () => ask((chat) => chat.getGroups()),
  updateGroupProfile: (groupId: string, changes: GroupChanges) =>
    ask((chat) => chat.updateGroup({ groupId, changes })),
  setGroupMemberNameCard: (groupId: string, nameCard: string) =>
    ask((chat) => chat.setNameCard({ groupId, nameCard })),
  setGroupMemberAdmin: (groupId: string, userId: string, isAdmin: boolean) =>
    ask((chat) => chat.setAdmin({ groupId, userId, isAdmin })),
  changeGroupOwner: (groupId: string, userId: string) => ask((chat) => chat.changeOwner({ groupId, userId })),
  deleteGroupMember: (groupId: string, userId: string) =>
    ask((chat) => chat.removeMember({ groupId, userId, reason: '群管理员移除成员' })),
  dismissGroup: (groupId: string) => ask((chat) => chat.dismissGroup({ groupId })),

  getFriendApplications: () => ask((chat) => chat.getFriendApplications()),
  handleFriendApplication: (userId: string, action: 'approve' | 'reject') =>
    ask((chat) => chat.answerFriendApplication({ userId, accepts: action === 'approve' })),
  markFriendApplicationsRead: () => ask((chat) => chat.markFriendApplicationsRead().catch(() => {})),
}

/** The chat service for the signed-in person, with its own records. */
export const getChatSdkClient = () => client
