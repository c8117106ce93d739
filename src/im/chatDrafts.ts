import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

/** What was written in a chat and is not known to be sent. */
export interface ChatDraft {
  text: string
  /** The beginning of the text, when it has gone out without an answer, and the time of the newest text before it. */
  inDoubt?: { text: string; after: number }
}

// It stays on the device, by the id of the other person or of the group.
const keyOf = (targetId: string) => `draft:chat:${targetId}`

export function readChatDraft(targetId: string): ChatDraft {
  const { text = '', inDoubt } = readStorage<Partial<ChatDraft>>(keyOf(targetId), {})
  return { text, inDoubt }
}

export const removeChatDraft = (targetId: string) => removeStorage(keyOf(targetId))

export function keepChatDraft(targetId: string, draft: ChatDraft): void {
  if (draft.text.trim()) writeStorage(keyOf(targetId), draft)
  else removeChatDraft(targetId)
}
