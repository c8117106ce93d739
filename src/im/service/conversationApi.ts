import { formatChatTime } from '@/core/format'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { deleteJson, getJson, postForResult, postJson, putJson } from '@/core/server/requestClient'
import { type Conversation, toConversations } from '@/im/conversation'
import { type ChatMessage, type FallbackMessage, fallbackToChatMessage, toChatMessage } from '@/im/message'
import type { RelationPolicy } from '@/im/relation'
import { getMode, type ImMode } from './capabilities'
import { getChatSdkClient } from './chatSdkClient'

const chat = getChatSdkClient()
const fallbackPrefix = 'FALLBACK'

const isFallback = async () => (await getMode()) === 'FALLBACK'
const fallbackAddress = (peerId: string) => path`/im/fallback/conversations/${peerId}`

/** Conversations, and messages between two people: from the chat service, or from the server's own store. */
export const conversationApi = {
  getRelationPolicy: (userId: string) => getJson<RelationPolicy>(path`/im/relation/${userId}`),

  async getConversations(): Promise<Conversation[]> {
    if (!(await isFallback())) return toConversations(await chat.getConversationList())
    return (listIn(await getJson('/im/fallback/conversations')) as Conversation[]).map((one) => ({
      ...one,
      lastMessage: { ...one.lastMessage, time: formatChatTime(one.updatedAt) },
    }))
  },

  /** Pinning and muting go where the conversation has come from, whatever the mode is by now. */
  async pinConversation(id: string, isPinned: boolean): Promise<void> {
    if (id.startsWith(fallbackPrefix))
      await putJson(fallbackAddress(id.slice(fallbackPrefix.length)), { isPinned })
    else await chat.pinConversation(id, isPinned)
  },

  async muteConversation({ id, type, targetId }: Conversation, isMuted: boolean): Promise<void> {
    if (id.startsWith(fallbackPrefix)) await putJson(fallbackAddress(targetId), { isMuted })
    else await chat.setConversationMute({ type: type === 'group' ? 'GROUP' : 'C2C', id: targetId }, isMuted)
  },

  async deleteConversation(id: string): Promise<void> {
    const peerId = /^(?:FALLBACK|C2C)(.*)/.exec(id)?.[1]
    if (peerId && (await isFallback())) await deleteJson(fallbackAddress(peerId))
    else await chat.deleteConversation(id)
  },

  /** The newest messages, and the mode that has served them. */
  async getC2CHistory(userId: string): Promise<{ messages: ChatMessage[]; mode: ImMode }> {
    const mode = await getMode()
    if (mode === 'TENCENT')
      return { mode, messages: (await chat.getC2CHistory(userId)).messageList.map(toChatMessage) }
    const answer = await getJson(path`/im/fallback/c2c/history?toUserId=${userId}&count=100`)
    return { mode, messages: (listIn(answer, 'messages') as FallbackMessage[]).map(fallbackToChatMessage) }
  },

  sendC2CText: async (toUserId: string, text: string): Promise<ChatMessage> =>
    (await isFallback())
      ? fallbackToChatMessage(
          await postForResult<FallbackMessage>('/im/fallback/c2c/send', { toUserId, text }),
        )
      : toChatMessage(await chat.sendText(toUserId, text)),

  /** Takes a picture that has been uploaded. */
  async sendC2CImage(toUserId: string, imageUrl: string, width = 0, height = 0): Promise<void> {
    await postJson('/im/c2c/image', { toUserId, imageUrl, width, height })
  },

  async markC2CRead(userId: string): Promise<void> {
    if (await isFallback()) await putJson(path`/im/fallback/c2c/read/${userId}`)
    else await chat.setC2CRead(userId)
  },
}
