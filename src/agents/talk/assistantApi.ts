import type { AnswerRecommendation } from '@/content/chat/recommendation'
import type { ChatTurn } from '@/content/chat/talkMessage'
import { postForResult } from '@/core/server/requestClient'

/** One part of the guide's answer: text, or a card such as "bazi-card". */
export interface RichChatMessage {
  type: string
  content?: string
  payload?: unknown
}

export interface GuideReply {
  messages?: RichChatMessage[]
  disclaimer?: string
}

export interface ServiceReply {
  answer?: string
  recommendation?: AnswerRecommendation
}

export const guideChatApi = {
  chatRich: (query: string, history: ChatTurn[]) =>
    postForResult<GuideReply>('/ai/wenxi/chat', { query, history: history.slice(-8) }),
}

export const customerServiceApi = {
  ask: (question: string, history: ChatTurn[]) =>
    postForResult<ServiceReply>('/ai/customer-service', { question, history: history.slice(-8) }),
}
