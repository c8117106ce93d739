import { reactive, shallowRef } from 'vue'
import { useAccountChange } from '@/core/session/useAccountChange'
import { type ChatMessage, mergeMessages } from '@/im/message'
import { getChatSdkClient } from '@/im/service/chatSdkClient'
import { type ChatTarget, type SdkMessage, toConversationId } from '@/platform/chat/chatService'
import type { IsValid } from '@/platform/pollLoop'
import { useChatField } from './useChatField'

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

  function add(incoming: ChatMessage[]): void {
    messages.value = mergeMessages(messages.value, incoming)
  }

  /** A history that shares nothing with the list takes its place: the chat was cleared elsewhere, or there is a gap. */
  async function catchUp(isValid: IsValid = () => true): Promise<void> {
    const shown = new Set(messages.value.map(({ id }) => id))
    const newest = await readNewest()
    if (!isValid()) return
    if (!newest.some(({ id }) => shown.has(id)))
      messages.value = messages.value.filter(({ id }) => !shown.has(id))
    add(newest)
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
  }
  useAccountChange(clear)

  const field = useChatField({
    targetId: target.id,
    messages,
    catchUp,
    send: async (text) => add([await send(text)]),
  })

  return reactive({ messages, ...field, add, catchUp, clear })
}

export type ChatRoom = ReturnType<typeof useChatRoom>
