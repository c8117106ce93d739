import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

// What was written in a chat and not sent stays on the device, by the id of the other person or of the group.
const keyOf = (targetId: string) => `draft:chat:${targetId}`

export const readChatDraft = (targetId: string) => String(readStorage(keyOf(targetId), ''))

export function keepChatDraft(targetId: string, text: string): void {
  if (text.trim()) writeStorage(keyOf(targetId), text)
  else removeStorage(keyOf(targetId))
}
