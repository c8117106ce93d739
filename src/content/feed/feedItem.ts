import { isRecord } from '@/core/server/isRecord'

export const feedItemTypes = [
  'video',
  'article',
  'post',
  'course',
  'product',
  'classic',
  'live',
  'paipan',
  'agent',
] as const
export type FeedItemType = (typeof feedItemTypes)[number]

/** One card of a feed. */
export interface FeedItem {
  id: string
  type: FeedItemType
  title: string
  subtitle?: string
  cover?: string
  coverRatio?: unknown
  author?: { name: string; avatar?: string }
  metric?: { kind: string; value: string | number }
  /** What only this type has; read it with the payload functions. */
  payload?: Record<string, unknown>
  /** Why it is recommended. */
  reason?: string
}

/** The server's places for agents that everybody should meet. */
const placeholders: Record<string, Partial<FeedItem>> = {
  'hook-paipan': {
    id: 'b1000001-0000-0000-0000-000000000008',
    type: 'agent',
    title: '国学学习规划师',
    subtitle: '按兴趣、基础和可用时间，制定经典阅读路线与每周学习计划',
    reason: '学习成长',
    metric: { kind: 'action', value: '开始规划' },
    payload: { category: '学习成长', action: '开始对话' },
  },
  'hook-agent': {
    id: 'b1000001-0000-0000-0000-000000000001',
    type: 'agent',
    title: '古籍句读助手',
    subtitle: '断句、释词、通译与出处核对，把难读古文拆成可理解的知识卡',
    reason: '经典研读',
    metric: { kind: 'action', value: '开始学习' },
    payload: { category: '经典研读', action: '开始对话' },
  },
}

/** Undefined for a record that is none or has no id. */
export function normalizeFeedItem(raw: unknown): FeedItem | undefined {
  if (!isRecord(raw) || !raw.id) return undefined
  const placeholder = Object.hasOwn(placeholders, String(raw.id)) ? placeholders[String(raw.id)] : undefined
  const record = { ...raw, ...placeholder } as Record<string, never>
  const { id, type, title, subtitle, cover, coverRatio, author, metric, payload, reason } = record
  return {
    id: String(id),
    type: feedItemTypes.includes(type) ? type : 'article',
    title: title ?? '',
    subtitle,
    cover: cover ?? undefined,
    coverRatio,
    author: author && { ...(author as object), name: (author as { name?: string }).name ?? '' },
    metric: readMetric(metric),
    payload: payload ?? undefined,
    reason,
  }
}

const readMetric = (metric: { kind?: string; value?: string | number } | null) =>
  metric?.kind == null ? undefined : { kind: metric.kind, value: metric.value ?? '' }

/** Posts have a place of their own, and an article without a picture would leave a hole. */
export const isShowableFeedItem = ({ type, cover }: FeedItem): boolean =>
  type !== 'post' && (type !== 'article' || Boolean(cover?.trim()))

export function payloadString({ payload }: FeedItem, key: string): string | undefined {
  const value = payload?.[key]
  return value == null ? undefined : String(value)
}

export function payloadNumber({ payload }: FeedItem, key: string): number | undefined {
  const value = payload?.[key]
  if (typeof value === 'number') return value
  return typeof value === 'string' && value ? Number(value) : undefined
}

export const payloadFlag = ({ payload }: FeedItem, key: string): boolean => payload?.[key] === true
