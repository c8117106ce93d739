import type { Time } from '@/core/format'

/** What a chat shows of a message. Most chats add fields of their own. */
export interface ShownMessage {
  id: string
  /** Written by the person who reads. */
  isSelf: boolean
  senderName?: string
  senderAvatar?: string
  content: string
  /** In milliseconds; a chat without times has none. */
  timestamp?: number
}

const longPause = 300_000

/** Whether the time is told above a message: above the first one, and after more than five minutes. */
export const needsTimeDivider = (time?: Time, previous?: Time): boolean =>
  Boolean(time) && (!previous || Number(time) - Number(previous) > longPause)
