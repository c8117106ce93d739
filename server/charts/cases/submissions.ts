import { describePerson, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { waitForReview } from '@server/base/later'
import { readBody, readWhole } from '@server/base/readBody'
import { addCoins } from '@server/payments/coins'
import { Hono } from 'hono'
import { joinPillars, listPillars, toCaseChart } from '@/charts/cases/baziCase'
import type { CaseLeaderboardEntry } from '@/charts/cases/caseLibraryApi'
import {
  type CaseRewardPlan,
  type CaseSubmissionRecord,
  caseQualityScore,
  findReward,
} from '@/charts/cases/caseSubmission'
import { cases, listApproved, type StoredCase } from './caseRecords'
import { readSubmission } from './readSubmission'

const rewardPlan: CaseRewardPlan = {
  enabled: true,
  tiers: [
    { minQuality: 80, amount: 50 },
    { minQuality: 50, amount: 20 },
    { minQuality: 20, amount: 5 },
  ],
  note: '质量分满 20 分，收录后可得国学币。',
}

const badges = [
  { from: 50, name: '金牌贡献者' },
  { from: 20, name: '银牌贡献者' },
  { from: 5, name: '铜牌贡献者' },
]
const findBadge = (approved: number) => badges.find(({ from }) => approved >= from)?.name

const countApproved = (userId: string) => listApproved().filter((one) => one.userId === userId).length

function describeSubmission(one: StoredCase): CaseSubmissionRecord {
  const { id, title, gender, status, reviewNote = '' } = one
  return {
    id,
    title,
    gender,
    status,
    reviewNote,
    ...toCaseChart(listPillars(one)),
    quality: caseQualityScore(one),
  }
}

function handIn(submitted: StoredCase, userId: string): void {
  waitForReview({
    id: `case-${submitted.id}`,
    targetType: 'CASE',
    title: `案例「${submitted.title}」`,
    userId,
    approve() {
      submitted.status = 'APPROVED'
      const coins = findReward(rewardPlan, caseQualityScore(submitted))
      submitted.reviewNote = coins ? `已匿名收录，奖励 ${coins} 国学币。` : '已匿名收录。'
      if (coins)
        addCoins(userId, coins, {
          scene: 'case_reward',
          description: '案例收录奖励',
          refId: submitted.id,
          givenCoin: coins,
        })
    },
    refuse(reason) {
      submitted.status = 'REJECTED'
      submitted.reviewNote = reason
    },
  })
}

export const routes = new Hono()

/** The same life sent again, as after a lost answer, takes the place of the one that still waits. */
routes.post('/bazi-cases', async (c) => {
  const userId = needUser(c).id
  const submission = readSubmission(await readBody(c))
  const earlier = cases.records.find(
    (one) =>
      one.userId === userId &&
      one.status !== 'REJECTED' &&
      one.title === submission.title &&
      joinPillars(one) === joinPillars(submission),
  )
  if (earlier?.status === 'APPROVED') throw new Refusal('这份案例已经收录，无需再投')
  cases.remove((one) => one === earlier)
  const submitted: StoredCase = {
    ...submission,
    id: earlier?.id ?? crypto.randomUUID(),
    userId,
    source: 'USER',
    status: 'PENDING',
    commentarySrc: submission.commentary && '投稿人自注',
    pastAttempts: 0,
  }
  cases.records.unshift(submitted)
  handIn(submitted, userId)
  return c.json(success(describeSubmission(submitted)))
})

routes.get('/bazi-cases/mine', (c) => {
  const userId = needUser(c).id
  const items = cases.records.filter((one) => one.userId === userId).map(describeSubmission)
  const approved = countApproved(userId)
  return c.json(success({ items, approved, badge: findBadge(approved) ?? null }))
})

routes.get('/bazi-cases/reward-plan', (c) => c.json(success(rewardPlan)))

routes.get('/bazi-cases/leaderboard', (c) => {
  const ranking = [...new Set(listApproved().flatMap(({ userId }) => userId ?? []))]
    .map((userId) => ({ ...describePerson(userId), count: countApproved(userId) }))
    .sort((one, other) => other.count - one.count)
    .slice(0, readWhole(c.req.query('limit'), 1, 100) ?? 20)
    .map(
      ({ avatar, nickname, count }, index): CaseLeaderboardEntry => ({
        rank: index + 1,
        avatar,
        nickname,
        badge: findBadge(count) ?? '',
        count,
      }),
    )
  return c.json(success(ranking))
})
