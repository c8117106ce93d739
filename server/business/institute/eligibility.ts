import type { Account } from '@server/base/accounts'
import { listLedger, sumEntries } from '@server/base/ledger'
import { daysAgo } from '@server/base/records'
import { listCatalogue } from '@server/catalogue/catalogue'
import { findCircle, listCountedPosts } from '@server/circles/browse/circles'
import { listMembers, listMembershipsOf } from '@server/circles/browse/memberships'
import type { SeatEligibility, SeatType } from '@/business/institute/records'

type Threshold = [key: string, label: string, required: number, measure: (user: Account) => number]

const listLedCircles = ({ id }: Account) =>
  listMembershipsOf(id).filter(
    ({ role, circleId }) => ['OWNER', 'GUEST'].includes(role) && !findCircle(circleId)?.isPrivate,
  )

const sizeOfLargestCircle = (user: Account) =>
  Math.max(0, ...listLedCircles(user).map(({ circleId }) => listMembers(circleId).length))

const countWorks = ({ id }: Account) =>
  ['article', 'course', 'video'].flatMap(listCatalogue).filter(({ author }) => author?.id === id).length

const countRecentPosts = ({ id }: Account) =>
  listCountedPosts().filter(({ authorId, createdAt }) => authorId === id && createdAt > daysAgo(90)).length

const sumEarned = ({ id }: Account) =>
  Math.floor(sumEntries(listLedger(id, 'income').filter(({ amount }) => amount > 0)))

const ofEverybody: Threshold[] = [
  ['realName', '完成实名认证', 1, ({ identityVerified }) => Number(identityVerified)],
  [
    'registeredDays',
    '注册天数',
    90,
    ({ createdAt }) => Math.floor((Date.now() - Date.parse(createdAt)) / 86_400_000),
  ],
]

const thresholds: Record<SeatType, Threshold[]> = {
  STUDY: ofEverybody,
  LECTURE: [
    ['circleRole', '担任圈主或分享嘉宾', 1, (user) => listLedCircles(user).length],
    ['circleSize', '圈子成员规模', 30, sizeOfLargestCircle],
    ['works', '公开的文章、课程与视频', 2, countWorks],
    ['activity', '近 90 天发帖', 1, countRecentPosts],
    ['income', '累计创收（元）', 100, sumEarned],
    ...ofEverybody,
  ],
}

export function checkEligibility(user: Account, seatType: SeatType): SeatEligibility {
  const checks = thresholds[seatType].map(([key, label, required, measure]) => {
    const current = measure(user)
    return { key, label, required, current, pass: current >= required }
  })
  return { eligible: checks.every(({ pass }) => pass), checks }
}
