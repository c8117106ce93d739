import { formatAgo, formatDate, readTime } from '@/core/format'

const day = 86_400_000

/** Up to 30天前; empty for what is older, or no time. */
function describeAge(time: string): string {
  const days = Math.floor((Date.now() - (readTime(time)?.ms ?? -Infinity)) / day)
  if (days > 30) return ''
  return days > 0 ? `${days}天前` : formatAgo(time)
}

export const inactive = '未活跃'

export const describeLastActive = (time: string) => describeAge(time) || inactive

export const describeEventTime = (time: string) => describeAge(time) || formatDate(time)
