import type { AnswerRecommendation } from '@/content/chat/recommendation'
import type { ChatTurn } from '@/content/chat/talkMessage'
import { path } from '@/core/server/path'
import { postJson } from '@/core/server/requestClient'
import { type Sent, toList } from '@/core/server/sent'

export interface CircleAssistantAnswer {
  answer: string
  /** "global" is the general knowledge base; every other type is the circle's own. */
  sources: { sourceType: string; title?: string }[]
  recommendation?: AnswerRecommendation
}

const rememberedTurns = 12

export async function askCircleAssistant(circleId: string, question: string, history: ChatTurn[]) {
  const reply = await postJson<Sent<CircleAssistantAnswer> | null>(path`/circles/${circleId}/assistant/ask`, {
    question,
    history: history.slice(-rememberedTurns),
  })
  const sources = toList(reply?.sources)
  const global = sources.filter(({ sourceType }) => sourceType === 'global').length
  return {
    text: reply?.answer || '抱歉，我暂时无法回答这个问题。',
    matches: { circle: sources.length - global, global },
    recommendation: reply?.recommendation,
  }
}
