import { memberPlans } from '@server/account/membership/plans'
import { type Account, isMember, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { toBeijingDate } from '@server/base/beijingTime'
import { book, type LedgerEntry, listLedger, sowLedger, sumEntries } from '@server/base/ledger'
import { comments } from '@server/content/comments'
import { listMarksBy } from '@server/content/marks'
import { measureStreaks, noteStudyDay } from '@server/courses/learning/progress'
import type { PointsBalance, PointsTask } from '@/account/points/points'

sowLedger(readerId, 'point', [
  [58, 1000, 'reward', '七日共读《论语》全勤'],
  [41, -500, 'exchange', '兑换：新人入门券'],
  [23, 600, 'reward', '邀请好友三位'],
  [9, 500, 'reward', '冬日抄经征集入选'],
  [2, 5, 'checkin', '每日签到'],
  [1, 5, 'checkin', '每日签到'],
])

const today = () => toBeijingDate()
const isToday = ({ createdAt }: { createdAt: string }) => toBeijingDate(createdAt) === today()

const earn = (
  userId: string,
  amount: number,
  scene: string,
  description: string,
  occasion: string,
  at?: string,
) => book({ userId, currency: 'point', amount, scene, description, refId: `${userId}:${occasion}` }, at)

/** What is rewarded a few times each day, read from the records that it leaves. */
const habits = [
  {
    id: 'comment',
    icon: 'message-circle',
    title: '发表评论',
    action: '去评论',
    points: 5,
    max: 3,
    listDeeds: (id: string) => comments.records.filter(({ userId }) => userId === id),
  },
  {
    id: 'collect',
    icon: 'bookmark',
    title: '收藏好文',
    action: '去收藏',
    points: 2,
    max: 3,
    listDeeds: (id: string) => listMarksBy('collect', id),
  },
  {
    id: 'like',
    icon: 'thumbs-up',
    title: '为好内容点赞',
    action: '去点赞',
    points: 1,
    max: 5,
    listDeeds: (id: string) => listMarksBy('like', id),
  },
]

/** One's points, the oldest first. What has been earned since the last look is booked on the way. */
export function listPoints(user: Account): LedgerEntry[] {
  for (const { id, title, points, max, listDeeds } of habits) {
    const counts = new Map<string, number>()
    for (const { createdAt } of listDeeds(user.id)) {
      const day = toBeijingDate(createdAt)
      const count = (counts.get(day) ?? 0) + 1
      counts.set(day, count)
      if (count <= max) earn(user.id, points, id, title, `${day}:${count}`, createdAt)
    }
  }
  const gift = isMember(user) && memberPlans[user.memberLevel]?.monthlyPoints
  if (gift) earn(user.id, gift, 'member', '书院会员每月赠积分', today().slice(0, 7))
  return listLedger(user.id, 'point')
}

export function describePoints(user: Account): PointsBalance {
  const lines = listPoints(user)
  const earned = lines.filter(({ amount }) => amount > 0)
  const [balance, totalEarned] = [lines, earned].map(sumEntries)
  return {
    balance,
    totalEarned,
    totalSpent: totalEarned - balance,
    todayEarned: sumEntries(earned.filter(isToday)),
  }
}

/** A day of study belongs to the row as well, so that one number is true wherever it is shown. */
export function describeCheckIns(userId: string) {
  const lines = listLedger(userId, 'point').filter(({ scene }) => scene === 'checkin')
  const continuousDays = measureStreaks(userId).current
  return { todayChecked: lines.some(isToday), continuousDays, totalPoints: sumEntries(lines) }
}

/** Five points, and three more for every three days in a row that are full. */
export function checkIn(userId: string) {
  if (describeCheckIns(userId).todayChecked) throw new Refusal('今日已签到')
  noteStudyDay(userId)
  const consecutiveDays = measureStreaks(userId).current
  const rewardPoints = 5 + Math.floor((consecutiveDays - 1) / 3) * 3
  earn(userId, rewardPoints, 'checkin', '每日签到', today())
  return { rewardPoints, consecutiveDays }
}

export function listTasks(user: Account): PointsTask[] {
  const lines = listPoints(user).filter(isToday)
  const completed = describeCheckIns(user.id).todayChecked
  return [
    {
      id: 'checkin',
      icon: 'calendar-check',
      title: '每日签到',
      action: '去签到',
      points: 5,
      limit: '每日 1 次',
      completed,
    },
    ...habits.map(({ listDeeds, ...habit }) => {
      const current = lines.filter(({ scene }) => scene === habit.id).length
      return { ...habit, limit: `每日 ${habit.max} 次`, current, completed: current >= habit.max }
    }),
  ]
}
