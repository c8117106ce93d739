import { formatDate, formatMonthDay, readTime, type Time } from './dates'

const minute = 60_000
const hour = 60 * minute
const day = 24 * hour

/** 刚刚, 5分钟前, 3小时前, 6天前 for younger ones than `limit`, then what `older` says. */
function age(time: number, limit: number, older: () => string): string {
  const past = Date.now() - time
  if (past < minute) return '刚刚'
  if (past < hour) return `${Math.floor(past / minute)}分钟前`
  if (past < day) return `${Math.floor(past / hour)}小时前`
  return past < limit ? `${Math.floor(past / day)}天前` : older()
}

/** Up to 29天前, then 2025-03-05. */
export function formatAgo(time: Time): string {
  const parts = readTime(time)
  return parts ? age(parts.ms, 30 * day, () => formatDate(time)) : ''
}

/** Up to 29天前, then 3-5. */
export function formatVideoTime(time: Time): string {
  const parts = readTime(time)
  return parts ? age(parts.ms, 30 * day, () => `${parts.month}-${parts.day}`) : ''
}

/** Up to 6天前, then 3月5日. What is no time, such as "昨天", stays as it is, unless `strict`. */
export function formatCircleTime(time: Time, strict = false): string {
  const parts = readTime(time)
  if (!parts) return strict ? '' : String(time ?? '')
  return age(parts.ms, 7 * day, () => formatMonthDay(time))
}

/** Up to 23小时前, then 3月5日. */
export function formatActivityTime(time: Time): string {
  const parts = readTime(time)
  return parts ? age(parts.ms, day, () => formatMonthDay(time)) : ''
}

/** 刚刚 for the first hour, 5小时前, 昨天, 6天前, then 3/5. */
export function formatRelativeTime(time: Time): string {
  const parts = readTime(time)
  if (!parts) return ''
  const past = Date.now() - parts.ms
  if (past < hour) return '刚刚'
  if (past < day) return `${Math.floor(past / hour)}小时前`
  if (past < 2 * day) return '昨天'
  return past < 7 * day ? `${Math.floor(past / day)}天前` : `${parts.month}/${parts.day}`
}

/** 刚刚 for the first hour, 5 小时前, 6 天前, then 3/5. */
export function formatConsultTime(time: Time): string {
  const parts = readTime(time)
  if (!parts) return ''
  const past = Date.now() - parts.ms
  if (past < hour) return '刚刚'
  if (past < day) return `${Math.floor(past / hour)} 小时前`
  return past < 7 * day ? `${Math.floor(past / day)} 天前` : `${parts.month}/${parts.day}`
}

/** In chats: 刚刚, 5分钟前, then 09:05, 昨天 09:05, 03/05 09:05. */
export function formatChatTime(time: Time): string {
  const parts = readTime(time)
  if (!parts) return ''
  if (Date.now() - parts.ms < hour) return age(parts.ms, hour, () => '')
  const daysAgo = readTime(Date.now())!.dayNumber - parts.dayNumber
  if (daysAgo === 0) return parts.clock
  const date = daysAgo === 1 ? '昨天' : formatDate(time).slice(5).replace('-', '/')
  return `${date} ${parts.clock}`
}
