import { readTime, type Time } from './dates'
import { twoDigits } from './twoDigits'

/** A length of sound or film in seconds: 01:15. */
export const formatSeconds = (seconds: number): string =>
  `${twoDigits(seconds / 60)}:${twoDigits(seconds % 60)}`

/** The same in a player: 1:15. */
export const formatPlayTime = (seconds: number): string =>
  `${Math.floor(seconds / 60)}:${twoDigits(seconds % 60)}`

/** How long a live has run, or a moment of its replay, in seconds: 01:02:05. */
export const formatRunningTime = (seconds: number): string =>
  `${twoDigits(seconds / 3600)}:${formatSeconds(seconds % 3600)}`

/** In minutes: 2小时5分钟, 45分钟 */
export const formatMinutesDuration = (minutes: number): string =>
  minutes < 60 ? `${minutes}分钟` : `${Math.floor(minutes / 60)}小时${minutes % 60}分钟`

/** In minutes: 2小时5分, 45分钟 */
export const formatMinutesText = (minutes: number): string =>
  formatMinutesDuration(minutes).replace(/(小时\d+分)钟/, '$1')

/** In seconds: 2小时5分钟, 0分钟 */
export const formatLiveDuration = (seconds: number): string => formatMinutesDuration(Math.floor(seconds / 60))

/** In milliseconds: 2天3时20分 */
export function formatCountdown(ms: number): string {
  const minutes = Math.floor(ms / 60_000)
  return `${Math.floor(minutes / 1440)}天${Math.floor(minutes / 60) % 24}时${minutes % 60}分`
}

/** Until a deadline: 剩余2天3小时, 剩余0小时, 已超时; empty for none. */
export function formatBountyDeadline(deadline: Time): string {
  if (!deadline) return ''
  const hours = ((readTime(deadline)?.ms ?? 0) - Date.now()) / 3_600_000
  if (hours <= 0) return '已超时'
  const days = Math.floor(hours / 24)
  return `剩余${days ? `${days}天` : ''}${Math.floor(hours) % 24}小时`
}
