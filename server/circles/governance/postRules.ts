import { Refusal } from '@server/base/answers'
import { daysAgo } from '@server/base/records'
import type { Membership } from '@server/circles/browse/circles'
import { hasPermission } from '@server/circles/browse/permissions'
import { needVoice } from './sanctions'
import { configOf } from './settings'

/**
 * Refuses who may not post now, and says why a post must wait for review; undefined when it need not. Who reviews
 * the posts of others is not held back.
 */
export function screenPost({ circleId, userId, joinedAt }: Membership, text: string, lastPostedAt?: string) {
  needVoice(circleId, userId)
  if (hasPermission(circleId, userId, 'content.moderate')) return undefined
  const config = configOf(circleId)

  const secondsSince = lastPostedAt ? (Date.now() - Date.parse(lastPostedAt)) / 1000 : Infinity
  const secondsLeft = Math.ceil(config.postIntervalSeconds - secondsSince)
  if (config.postIntervalSeconds && secondsLeft > 0)
    throw new Refusal(`发帖太频繁，请 ${secondsLeft} 秒后再试`)

  const isHit = (word: string) => text.toLowerCase().includes(word.toLowerCase())
  if (config.sensitiveWordsEnabled && config.sensitiveWords.some(isHit)) return '帖子含有圈内敏感词'
  if (config.newMemberReviewEnabled && joinedAt > daysAgo(config.newMemberReviewDays))
    return `加入不满 ${config.newMemberReviewDays} 天的成员，帖子先审后发`
  return undefined
}

export function isReportedEnough(circleId: string, reporters: number): boolean {
  const { reportAutoHideEnabled, reportAutoHideThreshold } = configOf(circleId)
  return reportAutoHideEnabled && reporters >= reportAutoHideThreshold
}
