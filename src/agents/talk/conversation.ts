import { formatListTime, type Time } from '@/core/format'

export const conversationDayGroups = ['今天', '昨天', '本周', '更早'] as const

/** One of a person's talks with an agent, as lists show it. */
export interface BotConversation {
  conversationId: string
  /** The agent's id. */
  botConfigId: string
  agentName: string
  agentAvatar: string
  agentType: string
  voiceEnabled: boolean
  lastMessage: string
  time: string
  timeGroup: (typeof conversationDayGroups)[number]
}

export interface ServerConversation {
  conversationId?: string | number
  botConfigId?: string | number
  botName?: string
  botAvatar?: string
  botType?: string
  voiceEnabled?: unknown
  lastMessage?: string
  lastQuery?: string
  lastTime?: string
  messageCount?: number
}

const day = 86_400_000

export function conversationDayGroup(time: Time): BotConversation['timeGroup'] {
  const beforeToday = new Date().setHours(0, 0, 0, 0) - new Date(time || Number.NaN).getTime()
  return conversationDayGroups[[0, day, 6 * day].findIndex((most) => beforeToday <= most)] ?? '更早'
}

export const toBotConversation = (sent: ServerConversation): BotConversation => ({
  conversationId: String(sent.conversationId ?? ''),
  botConfigId: String(sent.botConfigId ?? ''),
  agentName: sent.botName || '智能体',
  agentAvatar: sent.botAvatar || '',
  agentType: sent.botType || '',
  voiceEnabled: sent.voiceEnabled === true,
  lastMessage: sent.lastMessage || sent.lastQuery || '',
  time: formatListTime(sent.lastTime),
  timeGroup: conversationDayGroup(sent.lastTime),
})

/** One line without markup. */
export function summarizeMessage(message: string): string {
  const characters = [...message.replace(/[*_`>#\s]+/g, ' ').trim()]
  return characters.length > 48 ? `${characters.slice(0, 48).join('')}…` : characters.join('') || '继续对话'
}
