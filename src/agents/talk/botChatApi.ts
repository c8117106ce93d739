import type { ServerBot } from '@/agents/bot'
import type { AnswerRecommendation, GuidedRecommendation } from '@/content/chat/recommendation'
import type { ChatTurn, TalkMessage } from '@/content/chat/talkMessage'
import { readTime } from '@/core/format'
import { getPurchaseIdentityKey } from '@/core/purchaseIdentity/identities'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import {
  getJson,
  getJsonSilent,
  getRecord,
  postForResult,
  postJson,
  requestJson,
} from '@/core/server/requestClient'
import { createSessionChangedError } from '@/core/session/session'
import { type BotConversation, type ServerConversation, toBotConversation } from './conversation'

export interface AgentDetail {
  id: string
  name: string
  avatar: string
  description: string
  /** A theme, such as "POETRY_ART". */
  type: string
  freeQuota: number
  voiceEnabled: boolean
}

export interface BotChatRequest {
  query: string
  /** The server answers, and charges, each of these once. */
  requestId?: string
  /** Of the quota that was on the screen. */
  billingRevision?: unknown
  conversationId?: string
}

export interface BotChatReply {
  conversationId?: string
  content?: string
  disclaimer?: string
  recommendation?: AnswerRecommendation
}

/** Under which conversation the next question is asked. Kept while the app runs, for each identity apart. */
const conversationIds = new Map<string, string>()

const conversationKey = (botId: string) => `${getPurchaseIdentityKey() || 'anonymous'}:${botId}`

const read = (address: string, silent: boolean) => (silent ? getJsonSilent(address) : getJson(address))

const typeOfDiscovery: Partial<Record<string, string>> = {
  course: 'course',
  product: 'product',
  classic: 'classic',
  bot: 'agent',
}

export const botChatApi = {
  async getDetail(botId: string): Promise<AgentDetail> {
    const bot = await getRecord<ServerBot & { dailyLimit?: number }>(path`/bots/${botId}`)
    return {
      id: String(bot.id),
      name: bot.name || '智能体',
      avatar: bot.avatar || '',
      description: bot.intro || '',
      type: bot.type || '',
      freeQuota: Number(bot.dailyLimit) || 0,
      voiceEnabled: Boolean(bot.voiceEnabled),
    }
  },

  /** Goes on with the agent's conversation. `onDispatch` is told right before the question leaves the device. */
  async sendMessage(
    botId: string,
    question: Omit<BotChatRequest, 'conversationId'>,
    guard: () => boolean = () => true,
    onDispatch?: () => void,
  ): Promise<BotChatReply> {
    const key = conversationKey(botId)
    const isCurrent = () => conversationKey(botId) === key && guard()
    if (!botId) throw createSessionChangedError()
    const reply = await requestJson<BotChatReply>(path`/bots/${botId}/chat`, {
      method: 'POST',
      body: { ...question, conversationId: conversationIds.get(key) },
      guard: isCurrent,
      beforeSend: onDispatch,
    })
    if (!isCurrent()) throw new Error('会话已变化，请返回后重新进入')
    if (reply.conversationId) conversationIds.set(key, reply.conversationId)
    return reply
  },

  /** For a page that keeps its conversation to itself. */
  sendPlainMessage: (botId: string, question: BotChatRequest) =>
    postForResult<BotChatReply>(path`/bots/${botId}/chat`, { ...question }),

  /** What it answers is for the voice runtime alone. */
  createVoiceRoom: (botId: string) => postJson(path`/bots/${botId}/voice-room`),

  setConversation(botId: string, conversationId: string): void {
    if (conversationId) conversationIds.set(conversationKey(botId), conversationId)
  },

  clearConversation: (botId: string): void => void conversationIds.delete(conversationKey(botId)),

  async getChatHistory(botId: string, conversationId: string, silent = false): Promise<TalkMessage[]> {
    const answer = await read(path`/bots/${botId}/chat-history/${conversationId}`, silent)
    return listIn<ChatTurn & { time: string }>(answer).map(({ role, content, time }, index) => ({
      id: String(index),
      isSelf: role === 'user',
      content: content || '',
      timestamp: readTime(time)?.ms,
    }))
  },

  async getHistory(silent = false): Promise<BotConversation[]> {
    const answer = await read('/bots/my-conversations', silent)
    return listIn<ServerConversation>(answer, 'rows', 'items').map(toBotConversation)
  },

  /** Never rejects: a talk does without them. */
  async getRecommendations(): Promise<GuidedRecommendation[]> {
    const answer = await getJsonSilent('/discover/recommendations?page=1&pageSize=6').catch(() => [])
    return listIn<GuidedRecommendation['data']>(answer, 'items').map(({ type = '', ...data }) => ({
      type: typeOfDiscovery[type] ?? 'article',
      data: { ...data, title: data.title || data.name || '平台内容' },
    }))
  },
}
