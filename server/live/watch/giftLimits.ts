import { addAccountPart } from '@server/base/accountParts'
import type { Account } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { toBeijingDate } from '@server/base/beijingTime'
import { listLedger, sumEntries } from '@server/base/ledger'
import { readWhole } from '@server/base/readBody'
import { daysAgo } from '@server/base/records'
import { describeIneligibility, type GiftSpendingPreference } from '@/live/watch/gifts/spendingPreference'

export const giftScene = 'live_gift'
const highestLimit = 100_000

/** 0 until the person has set them. */
const limitsOf = addAccountPart('giftLimits', () => ({
  singleLimitCoin: 0,
  dailyLimitCoin: 0,
  reminderEnabled: true,
}))

function findIneligibility({ identityVerified, comesOfAgeAt = '' }: Account): string | undefined {
  if (!identityVerified) return 'IDENTITY_REQUIRED'
  return comesOfAgeAt > daysAgo(0) ? 'MINOR_NOT_ALLOWED' : undefined
}

function countSpentToday(userId: string): number {
  const today = toBeijingDate()
  const given = listLedger(userId, 'coin').filter(
    ({ scene, createdAt }) => scene === giftScene && toBeijingDate(createdAt) === today,
  )
  return Math.abs(sumEntries(given))
}

export function describePreference(user: Account): GiftSpendingPreference {
  const limits = limitsOf(user.id)
  const ineligibleReason = findIneligibility(user)
  return {
    ...limits,
    eligible: !ineligibleReason,
    ineligibleReason,
    configured: limits.dailyLimitCoin > 0,
    spentTodayCoin: countSpentToday(user.id),
  }
}

function needEligible(user: Account): void {
  const reason = findIneligibility(user)
  if (reason) throw new Refusal(describeIneligibility(reason), 403, 403)
}

export function saveLimits(user: Account, body: Record<string, unknown>): void {
  needEligible(user)
  const singleLimitCoin = readWhole(body.singleLimitCoin, 1, highestLimit)
  const dailyLimitCoin = singleLimitCoin && readWhole(body.dailyLimitCoin, singleLimitCoin, highestLimit)
  if (!dailyLimitCoin) throw new Refusal(`限额应在 1 到 ${highestLimit} 币之间，且每日限额不低于单次限额`)
  const reminderEnabled = body.reminderEnabled !== false
  Object.assign(limitsOf(user.id), { singleLimitCoin, dailyLimitCoin, reminderEnabled })
}

export function needMaySpend(user: Account, coins: number): void {
  needEligible(user)
  const { configured, singleLimitCoin, dailyLimitCoin, spentTodayCoin } = describePreference(user)
  if (!configured) throw new Refusal('请先完成消费保护设置')
  if (coins > singleLimitCoin) throw new Refusal(`超过了你设定的单次上限（${singleLimitCoin} 币）`)
  if (spentTodayCoin + coins > dailyLimitCoin)
    throw new Refusal(`超过了你设定的每日上限（${dailyLimitCoin} 币）`)
}
