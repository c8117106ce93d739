import type { ChatTarget } from '@/platform/chat/chatService'

export interface StoredMessage {
  id: string
  fromId: string
  to: ChatTarget
  text?: string
  image?: { url: string; width: number; height: number }
  /** Of a custom message, such as a gift in a live room. */
  data?: string
  /** In milliseconds. No two messages of a conversation share one. */
  sentAt: number
}

/** How one person keeps one conversation. */
export interface Standing {
  userId: string
  conversationId: string
  /** The time of the newest message that they have read, and of the newest that they have cleared. */
  readUpTo: number
  clearedUpTo: number
  isPinned: boolean
  isMuted: boolean
  /** It is off their list until something is said, or they pin or mute it. */
  isDeleted: boolean
}

export const makeStanding = (
  userId: string,
  conversationId: string,
  given?: Partial<Standing>,
): Standing => ({
  userId,
  conversationId,
  readUpTo: 0,
  clearedUpTo: 0,
  isPinned: false,
  isMuted: false,
  isDeleted: false,
  ...given,
})

export const toGroupId = (circleId: string) => `MD${circleId}`
