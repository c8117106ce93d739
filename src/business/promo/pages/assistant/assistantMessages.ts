import type { StationAssistantSession } from '@/business/promo/assistantApi'
import type { TalkMessage } from '@/content/chat/talkMessage'

export const stationAssistantConfig = {
  name: '站长助理',
  welcomeMessage:
    '您好，我是您的专属站长运营助理。您可以直接询问分站经营、渠道推广、客户维护和结算提醒，我会结合当前问题给出可执行的建议。',
  suggestions: [
    '分析我本周的经营情况',
    '我该先处理哪些经营事项？',
    '如何提升分站客户复购？',
    '帮我设计一套推广策略',
    '哪个推广渠道表现更好？',
    '解读本月收益变化',
  ],
  capabilities: ['经营概览', '收益趋势', '推广渠道', '沉默客户', '结算提醒'],
}

export interface StationAssistantMessage extends TalkMessage {
  /** Under an answer that has failed or was cut off. */
  errorMessage?: string
}

export const isWritten = (content: unknown): content is string =>
  typeof content === 'string' && content.trim() !== ''

export function restoreMessages({ messages, disclaimer }: StationAssistantSession) {
  const said = (Array.isArray(messages) ? messages : []).flatMap((entry) => {
    const { role, content, incomplete } = entry ?? {}
    const isSelf = role === 'user'
    return (isSelf || role === 'assistant') && isWritten(content) ? { isSelf, content, incomplete } : []
  })
  return said.map(({ isSelf, content, incomplete }, place): Partial<StationAssistantMessage> => {
    if (isSelf) return { isSelf, content }
    if (!incomplete) return { content, disclaimer }
    const before = said[place - 1]
    const failedQuery = before?.isSelf ? before.content : undefined
    return { content, disclaimer, failedQuery, errorMessage: '上次回复在生成过程中中断，可重新回答。' }
  })
}

/** Every second piece is bold. */
export const formatAssistantInline = (text: string) => text.split(/\*\*([^*]+)\*\*/)

export interface AssistantLine {
  tag: 'h2' | 'h3' | 'blockquote' | 'p'
  /** Of an item of a list. */
  marker?: string
  pieces: string[]
}

const plainMarkers = [
  ['## ', 'h2'],
  ['### ', 'h3'],
  ['> ', 'blockquote'],
] as const

function parseLine(line: string): AssistantLine {
  const plain = plainMarkers.find(([start]) => line.startsWith(start))
  if (plain) return { tag: plain[1], pieces: [line.slice(plain[0].length)] }
  const [start = '', digits] = /^(?:(\d+)\.\s|- )/.exec(line) ?? []
  const marker = digits ? `${Number(digits)}.` : start ? '•' : undefined
  return { tag: 'p', marker, pieces: formatAssistantInline(line.slice(start.length)) }
}

export const parseAssistantLines = (content: string) =>
  content.split(/\r?\n/).filter(isWritten).map(parseLine)
