import Chat from '@tencentcloud/chat'
import {
  type ChatReports,
  type ChatService,
  type SdkFriendApplication,
  toConversationId,
} from './chatService'

const { EVENT, TYPES } = Chat
const releaseLogLevel = 1

/** The library also knows messages that it could not send. Listed, they would pass for sent. */
const hasGoneOut = ({ status }: { status?: string }) => status !== 'unSend' && status !== 'fail'

/** The chat service of the cloud, through its library. */
export function createCloudChat(appId: number, reports: ChatReports): ChatService {
  const chat = Chat.create({ SDKAppID: appId })
  chat.setLogLevel(releaseLogLevel)

  const passList = <T>(event: string, report: (list: T[]) => void) =>
    chat.on(event, ({ data }: { data?: T[] }) => report(data ?? []))
  chat.on(EVENT.SDK_READY, () => reports.ready())
  chat.on(EVENT.SDK_NOT_READY, () => reports.notReady())
  chat.on(EVENT.KICKED_OUT, () => reports.kickedOut())
  passList(EVENT.MESSAGE_RECEIVED, reports.received)
  passList(EVENT.MESSAGE_READ_BY_PEER, reports.readByPeer)
  passList(EVENT.CONVERSATION_LIST_UPDATED, reports.conversationsChanged)

  return {
    login: (userID, userSig) => chat.login({ userID, userSig }),
    logout: () => chat.logout(),

    async sendText({ to, text }) {
      const conversationType = to.type === 'GROUP' ? TYPES.CONV_GROUP : TYPES.CONV_C2C
      const message = chat.createTextMessage({ to: to.id, conversationType, payload: { text } })
      return (await chat.sendMessage(message)).data.message
    },
    async getMessages({ of, nextReqMessageID }) {
      const { data } = await chat.getMessageList({ conversationID: toConversationId(of), nextReqMessageID })
      return { ...data, messageList: data.messageList.filter(hasGoneOut) }
    },
    markRead: ({ of }) => chat.setMessageRead({ conversationID: toConversationId(of) }),

    getConversations: async () => (await chat.getConversationList()).data?.conversationList ?? [],
    pinConversation: ({ conversationId, isPinned }) =>
      chat.pinConversation({ conversationID: conversationId, isPinned }),
    muteConversation: ({ of, isMuted }) =>
      chat.setMessageRemindType({
        ...(of.type === 'GROUP' ? { groupID: of.id } : { userIDList: [of.id] }),
        messageRemindType: isMuted ? TYPES.MSG_REMIND_ACPT_NOT_NOTE : TYPES.MSG_REMIND_ACPT_AND_NOTE,
      }),
    deleteConversation: ({ conversationId }) => chat.deleteConversation(conversationId),

    joinRoom: ({ groupId }) => chat.joinGroup({ groupID: groupId, type: TYPES.GRP_AVCHATROOM }),
    quitGroup: ({ groupId }) => chat.quitGroup(groupId),
    getGroups: async () => (await chat.getGroupList()).data?.groupList ?? [],
    getGroup: async ({ groupId }) => (await chat.getGroupProfile({ groupID: groupId })).data?.group,
    getMembers: async ({ groupId, offset, count }) =>
      (await chat.getGroupMemberList({ groupID: groupId, offset, count })).data?.memberList ?? [],
    updateGroup: ({ groupId, changes }) => chat.updateGroupProfile({ groupID: groupId, ...changes }),
    setNameCard: ({ groupId, nameCard }) => chat.setGroupMemberNameCard({ groupID: groupId, nameCard }),
    setAdmin: ({ groupId, userId, isAdmin }) =>
      chat.setGroupMemberRole({
        groupID: groupId,
        userID: userId,
        role: isAdmin ? TYPES.GRP_MBR_ROLE_ADMIN : TYPES.GRP_MBR_ROLE_MEMBER,
      }),
    changeOwner: ({ groupId, userId }) => chat.changeGroupOwner({ groupID: groupId, newOwnerID: userId }),
    removeMember: ({ groupId, userId, reason }) =>
      chat.deleteGroupMember({ groupID: groupId, userIDList: [userId], reason }),
    dismissGroup: ({ groupId }) => chat.dismissGroup(groupId),

    async getFriendApplications() {
      const { data } = await chat.getFriendApplicationList()
      const all: (SdkFriendApplication & { type: string })[] = data?.friendApplicationList ?? []
      return all.filter(({ type }) => type === TYPES.SNS_APPLICATION_SENT_TO_ME)
    },
    answerFriendApplication: ({ userId, accepts }) =>
      accepts
        ? chat.acceptFriendApplication({ userID: userId, type: TYPES.SNS_APPLICATION_AGREE_AND_ADD })
        : chat.refuseFriendApplication({ userID: userId }),
    markFriendApplicationsRead: () => chat.setFriendApplicationRead(),
  }
}
