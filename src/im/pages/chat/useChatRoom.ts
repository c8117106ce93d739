import { reactive, shallowRef, watch } from 'vue'
import { useDraft } from '@/core/page/useDraft'
import { getAccountRevision } from '@/core/session/session'
import { useAccountChange } from '@/core/session/useAccountChange'
import { keepChatDraft, readChatDraft } from '@/im/chatDrafts'
import { type ChatMessage, mergeMessages } from '@/im/message'
import { getChatSdkClient } from '@/im/service/chatSdkClient'
import { type ChatTarget, type SdkMessage, toConversationId } from '@/platform/chat/chatService'

export interface ChatRoomOptions {
  target: ChatTarget
  toMessage(sent: SdkMessage): ChatMessage
  readNewest(): Promise<ChatMessage[]>
  send(text: string): Promise<ChatMessage>
  /** Whether what the chat service reports is wanted now. */
  isListening(): boolean
  /** It has reported something that another person wrote. */
  onHeard(): void
}

/** The messages of one chat and what is being written in it, for two people as for a group. */
export function useChatRoom({ target, toMessage, readNewest, send, isListening, onHeard }: ChatRoomOptions) {
  const messages = shallowRef<ChatMessage[]>([])
  const { draft, isSending, submit } = useDraft(sendOnlyOnce, '发送失败，请重试')
  /** The text of a send that has failed. Only its answer may have been lost: `before` tells it from older ones. */
  let inDoubt: { text: string; before: Set<string> } | undefined

  function add(incoming: ChatMessage[]): void {
    messages.value = mergeMessages(messages.value, incoming)
    if (!inDoubt || !hasArrived(inDoubt)) return
    if (draft.value.startsWith(inDoubt.text)) draft.value = draft.value.slice(inDoubt.text.length).trimStart()
    inDoubt = undefined
  }

  const hasArrived = ({ text, before }: NonNullable<typeof inDoubt>) =>
    messages.value.some(({ id, isSelf, content }) => isSelf && content === text && !before.has(id))

  async function sendOnlyOnce(text: string): Promise<void> {
    const account = getAccountRevision()
    const attempt = { text, before: new Set(messages.value.map(({ id }) => id)) }
    try {
      if (inDoubt?.text === text) add(await readNewest())
      if (!hasArrived(attempt)) add([await send(text)])
      inDoubt = undefined
      keepChatDraft(target.id, draft.value) // the page may have been left meanwhile
    } catch (error) {
      // Somebody who was signed out meanwhile finds the text in their draft; it is not for the next person's field.
      if (account !== getAccountRevision() || hasArrived(attempt)) return
      inDoubt = attempt
      throw error
    }
  }

  function hear(sent: SdkMessage[]): ChatMessage[] {
    const ours = isListening() ? sent.filter((one) => one.conversationID === toConversationId(target)) : []
    const heard = ours.map(toMessage)
    add(heard)
    return heard
  }
  const chat = getChatSdkClient()
  chat.onReadByPeer(hear)
  chat.onMessage((sent) => {
    if (hear(sent).some(({ isSelf }) => !isSelf)) onHeard()
  })

  function clear(): void {
    messages.value = []
    inDoubt = undefined
  }

  // A text stays on the device until it is sent.
  draft.value = readChatDraft(target.id)
  watch([draft, isSending], () => {
    if (!isSending.value) keepChatDraft(target.id, draft.value)
  })
  useAccountChange(
    () => {
      clear()
      draft.value = readChatDraft(target.id)
    },
    { orSignIn: true },
  )

  return reactive({ messages, draft, isSending, submit, add, clear })
}

export type ChatRoom = ReturnType<typeof useChatRoom>
