import type { ShownMessage } from './chatMessages'
import type { AnswerRecommendation } from './recommendation'

/** What was said, as the server is told it. */
export interface ChatTurn {
  role: 'user' | 'assistant'
  content: string
}

/** How many entries of the circle's own knowledge and of the general one an answer was drawn from. */
export interface KnowledgeMatchCounts {
  circle: number
  global: number
}

/** One message of a talk with a machine. A talk may add fields of its own. */
export interface TalkMessage extends ShownMessage {
  /** The answer is awaited, or still being written. */
  isStreaming?: boolean
  isError?: boolean
  /** Of a failure: the question that may be asked again. */
  failedQuery?: string
  /** Of a card, such as "bazi-card", which is drawn from the payload. */
  type?: string
  payload?: unknown
  disclaimer?: string
  recommendation?: AnswerRecommendation
  recoConsented?: boolean
  knowledgeMatches?: KnowledgeMatchCounts
}

export const isCard = ({ type }: TalkMessage): boolean => Boolean(type) && type !== 'text'

export const toChatTurn = ({ isSelf, content }: TalkMessage): ChatTurn => ({
  role: isSelf ? 'user' : 'assistant',
  content,
})
