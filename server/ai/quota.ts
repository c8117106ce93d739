import { type Account, isMember } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { toBeijingDate } from '@server/base/beijingTime'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'

const dailyLimit = 10

const questions = keep((): { userId: string; day: string }[] => [])

/** Members ask without a limit. */
export function describeQuota(user: Account) {
  const usedToday = questions.records.filter(
    ({ userId, day }) => userId === user.id && day === toBeijingDate(),
  ).length
  return { isMember: isMember(user), dailyLimit, usedToday, remaining: Math.max(0, dailyLimit - usedToday) }
}

/** Counts one question, or refuses it. */
export function spendQuota(user: Account): void {
  const { isMember, remaining } = describeQuota(user)
  if (!isMember && !remaining) throw new Refusal('今日免费次数已用完，开通书院会员可不限次数', 403, 403)
  questions.records.push({ userId: user.id, day: toBeijingDate() })
}

addPersonalData('learning', 'assistantUsage', ownRecords(questions))
