import { formatOfflineDateTime, formatSeconds, readTime } from '@/core/format'
import { type FeedItem, payloadFlag, payloadString } from './feedItem'

/** From seconds, or a text that is ready; empty when it says nothing. */
export function describeDuration(duration = ''): string {
  if (duration.includes(':')) return duration
  const seconds = Number(duration)
  return seconds > 0 ? formatSeconds(seconds) : ''
}

export type LiveStatus = 'live' | 'replay' | 'upcoming'

const isLiveStatus = (status?: string): status is LiveStatus =>
  status === 'live' || status === 'replay' || status === 'upcoming'

export function readLiveStatus(item: FeedItem, otherwise?: LiveStatus): LiveStatus {
  const status = payloadString(item, 'status')
  if (isLiveStatus(status)) return status
  return otherwise ?? (payloadFlag(item, 'isLive') ? 'live' : 'upcoming')
}

export function describeLiveStart(scheduledTime: string | undefined, now: number): string {
  const start = readTime(scheduledTime)
  if (!start) return '开播时间待定'
  const ahead = start.ms - now
  if (ahead <= 0 || ahead > 86_400_000) return formatOfflineDateTime(scheduledTime)
  const minutes = Math.ceil(ahead / 60_000)
  return minutes < 60 ? `距开播 ${minutes}分钟` : `距开播 ${Math.floor(minutes / 60)}时${minutes % 60}分`
}

const classicCategories: Record<string, string> = {
  经: '经部',
  史: '史部',
  子: '子部',
  集: '集部',
  释: '释家',
  道: '道家',
  命: '命理',
}

export function readClassicCategory(item: FeedItem): string {
  const category = payloadString(item, 'category') ?? ''
  return classicCategories[category] ?? category
}

export function describeClassic(item: FeedItem): string {
  const summary = item.subtitle?.replace(/\s+/g, ' ').trim()
  if (summary && summary !== item.title) return summary
  const category = readClassicCategory(item)
  return category ? `从${category}原典入手，支持原文研读与智能伴读。` : '支持原文研读、白话译注与智能伴读。'
}
