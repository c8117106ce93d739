// The chat service as the app sees it. Its records have the cloud service's field names; times are in seconds.

export interface ChatTarget {
  type: 'C2C' | 'GROUP'
  /** Of the other person, or of the group. */
  id: string
}

export const toConversationId = ({ type, id }: ChatTarget) => type + id

export const elementTypes = { text: 'TIMTextElem', image: 'TIMImageElem', custom: 'TIMCustomElem' } as const

/** The `messageRemindType` of a conversation that receives without notifying. */
export const mutedRemindType = 'AcceptNotNotify'

export interface SdkMessage {
  ID: string
  conversationID: string
  conversationType: string
  /** One of `elementTypes`, or another that the app cannot show. */
  type: string
  from: string
  to: string
  /** "out" for one's own. */
  flow: string
  time: number
  nick?: string
  /** What the sender is called in this group. */
  nameCard?: string
  avatar?: string
  isPeerRead?: boolean
  payload: {
    text?: string
    /** Of a custom message. */
    data?: string
    imageInfoArray?: { url?: string; imageUrl?: string; width?: number; height?: number }[]
  }
}

/** The oldest first. */
export interface SdkMessagePage {
  messageList: SdkMessage[]
  /** Asks for the page before this one. */
  nextReqMessageID: string
  isCompleted: boolean
}

export interface SdkPerson {
  userID: string
  nick?: string
  avatar?: string
}

export interface SdkGroupMember extends SdkPerson {
  /** "Owner", "Admin" or "Member". */
  role?: string
  nameCard?: string
}

export interface SdkGroup {
  groupID: string
  name?: string
  avatar?: string
  ownerID?: string
  notification?: string
  memberCount?: number
  /** What older versions of the service call `memberCount`. */
  memberNum?: number
  maxMemberCount?: number
  selfInfo?: Pick<SdkGroupMember, 'role' | 'nameCard'>
}

export interface SdkConversation {
  conversationID: string
  type: string
  userProfile?: SdkPerson
  groupProfile?: SdkGroup
  remark?: string
  unreadCount?: number
  isPinned?: boolean
  messageRemindType?: string
  draftText?: string
  lastMessage?: {
    type?: string
    lastTime?: number
    messageForShow?: string
    fromAccount?: string
    nick?: string
  }
}

export interface SdkFriendApplication extends SdkPerson {
  wording?: string
  time?: number
}

export interface GroupChanges {
  name?: string
  notification?: string
}

/** What can be asked once signed in. */
export interface ChatCommands {
  sendText(given: { to: ChatTarget; text: string }): Promise<SdkMessage>
  getMessages(given: { of: ChatTarget; nextReqMessageID?: string }): Promise<SdkMessagePage>
  markRead(given: { of: ChatTarget }): Promise<void>

  getConversations(): Promise<SdkConversation[]>
  pinConversation(given: { conversationId: string; isPinned: boolean }): Promise<void>
  muteConversation(given: { of: ChatTarget; isMuted: boolean }): Promise<void>
  deleteConversation(given: { conversationId: string }): Promise<void>

  /** Enters the group of a live room, which has listeners and no members. */
  joinRoom(given: { groupId: string }): Promise<void>
  /** Leaves a group or a room. */
  quitGroup(given: { groupId: string }): Promise<void>
  getGroups(): Promise<SdkGroup[]>
  getGroup(given: { groupId: string }): Promise<SdkGroup | undefined>
  getMembers(given: { groupId: string; offset: number; count: number }): Promise<SdkGroupMember[]>
  updateGroup(given: { groupId: string; changes: GroupChanges }): Promise<void>
  setNameCard(given: { groupId: string; nameCard: string }): Promise<void>
  setAdmin(given: { groupId: string; userId: string; isAdmin: boolean }): Promise<void>
  changeOwner(given: { groupId: string; userId: string }): Promise<void>
  removeMember(given: { groupId: string; userId: string; reason: string }): Promise<void>
  dismissGroup(given: { groupId: string }): Promise<void>

  /** Those that others have sent. */
  getFriendApplications(): Promise<SdkFriendApplication[]>
  answerFriendApplication(given: { userId: string; accepts: boolean }): Promise<void>
  markFriendApplicationsRead(): Promise<void>
}

export interface ChatService extends ChatCommands {
  /** Commands may follow once `ready` is reported, which may be before this resolves. */
  login(userId: string, userSig: string): Promise<void>
  logout(): Promise<void>
}

/** What the service tells by itself. Messages are those of all conversations. */
export interface ChatReports {
  ready(): void
  notReady(): void
  kickedOut(): void
  received(messages: SdkMessage[]): void
  /** One's own, which the other person has now read. */
  readByPeer(messages: SdkMessage[]): void
  conversationsChanged(conversations: SdkConversation[]): void
}

/** What the service of the stand-in server answers when it is asked for news. */
export interface ChatNews {
  cursor: number
  received: SdkMessage[]
  readByPeer: SdkMessage[]
  /** All of them, when one has changed. */
  conversations?: SdkConversation[]
}
