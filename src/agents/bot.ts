import { toNumber } from '@/core/server/sent'

/** An AI agent as a list shows it. */
export interface BotCard {
  id: string
  name: string
  avatar: string
  description: string
  /** Its type, such as "BAZI". */
  category: string
  /** "八字命理" */
  categoryName: string
  isFree: boolean
  voiceEnabled: boolean
  price?: number
  bgColor: string
  isNew: boolean
}

export interface BotListItem {
  id: string
  name: string
  avatar: string
  intro: string
  type: string
  createdAt: string
  isFree: boolean
  price: number
}

export interface BotRankingItem {
  id: string
  name: string
  description: string
  avatar: string
  categoryKey: string
  category: string
  sessions?: number
  users?: number
  /** What it is asked most, where the server says so. */
  hotQuestion?: { question: string; views: number }
}

/** What the questions to an agent cost, and how many are left. */
export interface BotQuota {
  billingRevision?: unknown
  packageUses?: unknown
  packageDays?: unknown
  packageEnabled?: unknown
  freeMode?: unknown
  packages?: unknown
  usageFeeConfigured: boolean
  /** Null while no fee is settled. */
  overageCoinPerUse: number | null
  memberFree: boolean
  pricePer10Coin: number
  freeUses: number
  freeUsed: number
  paidRemaining: number
}

/** An agent as the server sends it. */
export interface ServerBot {
  id?: string | number
  name?: string | null
  avatar?: string | null
  intro?: string | null
  type?: string | null
  createdAt?: string | null
  isFree?: boolean
  voiceEnabled?: boolean
  price?: number | string | null
  chatCount?: number | string | null
  userCount?: number | string | null
  hotQuestion?: BotRankingItem['hotQuestion']
}

const botCategoryLabels: Record<string, string> = {
  BAZI: '八字命理',
  ZIWEI: '紫微斗数',
  FENGSHUI: '风水堪舆',
  QIMEN: '奇门遁甲',
  CLASSICS_READING: '经典研读',
  POETRY_ART: '诗词艺术',
  WRITING_STUDIO: '文化表达',
  RITES_CULTURE: '礼乐生活',
  LEARNING_GROWTH: '学习成长',
  YIJING_STUDY: '易学研习',
  CUSTOMER_SERVICE: '智能客服',
  CIRCLE_ASSISTANT: '圈主助理',
  CONTENT_WRITER: '内容创作',
}

export const getBotCategoryLabel = (type?: string | null): string =>
  botCategoryLabels[type ?? ''] ?? '通用助手'

const botThemeColors: Record<string, string> = {
  CLASSICS_READING: '#168BD2',
  POETRY_ART: '#B640E2',
  WRITING_STUDIO: '#E74C92',
  RITES_CULTURE: '#ED8B2D',
  LEARNING_GROWTH: '#16A58A',
  YIJING_STUDY: '#6C63E8',
}
/** For agents of other types, by their place in the list. */
const botFallbackColors = Object.values(botThemeColors)

const describeBot = ({ id, name, avatar }: ServerBot) => ({
  id: String(id ?? ''),
  name: name || '未命名智能体',
  avatar: avatar || '',
})

const isFreeBot = ({ isFree, price }: ServerBot) => isFree !== false && (price == null || Number(price) === 0)

export const toBotListItem = (bot: ServerBot): BotListItem => ({
  ...describeBot(bot),
  intro: bot.intro || '',
  type: bot.type || '',
  createdAt: bot.createdAt || '',
  isFree: isFreeBot(bot),
  price: toNumber(bot.price),
})

export const normalizeBotCard = (bot: ServerBot, position: number): BotCard => ({
  ...describeBot(bot),
  description: bot.intro || '',
  category: bot.type || '',
  categoryName: getBotCategoryLabel(bot.type),
  isFree: isFreeBot(bot),
  voiceEnabled: bot.voiceEnabled === true,
  price: bot.price == null ? undefined : Number(bot.price),
  bgColor: botThemeColors[bot.type ?? ''] ?? botFallbackColors[position % botFallbackColors.length],
  isNew: isCreatedThisWeek(bot.createdAt),
})

export const toBotRankingItem = (bot: ServerBot): BotRankingItem => ({
  ...describeBot(bot),
  description: bot.intro || '',
  categoryKey: bot.type || '',
  category: getBotCategoryLabel(bot.type),
  sessions: bot.chatCount == null ? undefined : Number(bot.chatCount),
  users: bot.userCount == null ? undefined : Number(bot.userCount),
  hotQuestion: bot.hotQuestion,
})

export function toBotQuota(answer: Partial<Record<keyof BotQuota, unknown>>): BotQuota {
  const { billingRevision, packageUses, packageDays, packageEnabled, freeMode, packages } = answer
  const usageFeeConfigured = answer.usageFeeConfigured === true
  const fee = answer.overageCoinPerUse
  return {
    ...{ billingRevision, packageUses, packageDays, packageEnabled, freeMode, packages },
    usageFeeConfigured,
    overageCoinPerUse:
      usageFeeConfigured && Number.isSafeInteger(fee) && Number(fee) > 0 ? Number(fee) : null,
    memberFree: Boolean(answer.memberFree),
    pricePer10Coin: toNumber(answer.pricePer10Coin),
    freeUses: toNumber(answer.freeUses),
    freeUsed: toNumber(answer.freeUsed),
    paidRemaining: toNumber(answer.paidRemaining),
  }
}

export function isCreatedThisWeek(createdAt?: string | null): boolean {
  const time = new Date(createdAt || Number.NaN).getTime()
  return Date.now() - time < 7 * 86_400_000
}
