import { describePerson, needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { addPersonalData } from '@server/base/personalData'
import { keep } from '@server/base/records'
import { type Context, Hono } from 'hono'
import type { CheckinCalendar, CircleBadge, GrowthSnapshot } from '@/circles/browse/growth'
import { listCountedPosts, type Membership } from './circles'
import { listMembers, listMembershipsOf, needMember } from './memberships'

const day = 86_400_000
const expFor = { checkin: 5, post: 10, like: 1 }
const levels: [name: string, leastExp: number][] = [
  ['蒙童', 0],
  ['童生', 50],
  ['秀才', 200],
  ['举人', 600],
  ['贡士', 1500],
  ['进士', 3000],
]

/** The dates on which somebody has checked in, by the id of their membership. */
const checkins = keep(() => new Map<string, string[]>())

/** The date in Beijing, so many days ago. */
const dateOf = (daysBack = 0) => new Date(Date.now() + day / 3 - daysBack * day).toISOString().slice(0, 10)

/** A run is unbroken until today has passed. */
function countStreak(dates: string[]): number {
  const start = dates.includes(dateOf()) ? 0 : 1
  let streak = 0
  while (dates.includes(dateOf(start + streak))) streak++
  return streak
}

const datesOf = ({ id }: Membership) => checkins.records.get(id) ?? []

function measure(member: Membership) {
  const own = listCountedPosts().filter(
    (post) => post.circleId === member.circleId && post.authorId === member.userId,
  )
  const likes = own.reduce((sum, post) => sum + post.likes, 0)
  const checkinExp = datesOf(member).length * expFor.checkin
  const totalExp = checkinExp + own.length * expFor.post + likes * expFor.like
  const place = levels.findLastIndex(([, leastExp]) => totalExp >= leastExp)
  const [levelName, from] = levels[place]
  const [, to = from] = levels[place + 1] ?? []
  const { nickname, avatar } = describePerson(member.userId)
  return {
    userId: member.userId,
    nickname,
    avatar,
    level: place + 1,
    levelName,
    totalExp,
    nextLevelMinExp: to,
    isMax: to === from,
    progressPercent: to === from ? 100 : Math.floor(((totalExp - from) / (to - from)) * 100),
    posts: own.length,
    likes,
    joinedDays: Math.floor((Date.now() - Date.parse(member.joinedAt)) / day),
    checkinStreak: countStreak(datesOf(member)),
    checkinExp,
  }
}

type Measured = ReturnType<typeof measure>

const badges: (Pick<CircleBadge, 'code' | 'name' | 'icon' | 'desc' | 'rarity' | 'total'> & {
  by: 'posts' | 'likes' | 'checkinStreak' | 'joinedDays'
})[] = [
  {
    code: 'first_post',
    name: '初试啼声',
    icon: 'feather',
    desc: '发出第一条动态',
    rarity: 'common',
    by: 'posts',
    total: 1,
  },
  {
    code: 'week',
    name: '七日来复',
    icon: 'calendar-check',
    desc: '连续签到 7 天',
    rarity: 'rare',
    by: 'checkinStreak',
    total: 7,
  },
  {
    code: 'liked',
    name: '同声相应',
    icon: 'heart',
    desc: '收到 100 个赞',
    rarity: 'epic',
    by: 'likes',
    total: 100,
  },
  {
    code: 'year',
    name: '岁寒松柏',
    icon: 'award',
    desc: '入圈满 365 天',
    rarity: 'legendary',
    by: 'joinedDays',
    total: 365,
  },
]

const listBadges = (measured: Measured): CircleBadge[] =>
  badges.map(({ by, ...badge }) => ({
    ...badge,
    earned: measured[by] >= badge.total,
    progress: Math.min(measured[by], badge.total),
  }))

const rankBy = (members: Measured[], by: 'totalExp' | 'checkinStreak') =>
  members
    .toSorted((one, other) => other[by] - one[by])
    .map((member, place) => ({ ...member, rank: place + 1 }))

const needAsker = (c: Context) => needMember(c.req.param('id') ?? '', needUser(c).id)

export const routes = new Hono()

routes.post('/circles/:id/checkin', (c) => {
  const member = needAsker(c)
  if (datesOf(member).includes(dateOf()))
    return c.json(success({ alreadyChecked: true, message: '今天已经签到过了', expGained: 0 }))
  checkins.records.set(member.id, [...datesOf(member), dateOf()])
  return c.json(success({ alreadyChecked: false, message: '签到成功', expGained: expFor.checkin }))
})

routes.get('/circles/:id/checkin/calendar', (c) => {
  const dates = datesOf(needAsker(c))
  const today = dateOf()
  const month = today.slice(0, 7)
  const calendar: CheckinCalendar = {
    month,
    today,
    checkedToday: dates.includes(today),
    checkinStreak: countStreak(dates),
    totalCheckins: dates.length,
    days: dates.filter((date) => date.startsWith(month)).map((date) => ({ date, expGained: expFor.checkin })),
  }
  return c.json(success(calendar))
})

routes.get('/circles/:id/growth', (c) => {
  const asker = needAsker(c)
  const members = listMembers(asker.circleId).map(measure)
  const byExp = rankBy(members, 'totalExp')
  const byStreak = rankBy(members, 'checkinStreak').filter(({ checkinStreak }) => checkinStreak)
  const isAsker = ({ userId }: Measured) => userId === asker.userId
  const own = byExp.find(isAsker)!
  const me: GrowthSnapshot = { ...own, badgesCount: listBadges(own).filter(({ earned }) => earned).length }
  return c.json(
    success({
      me,
      leaderboard: byExp.slice(0, 20),
      checkinLeaderboard: byStreak.slice(0, 20),
      myCheckinRank: byStreak.find(isAsker)?.rank ?? 0,
    }),
  )
})

routes.get('/circles/:id/badges', (c) => c.json(success({ badges: listBadges(measure(needAsker(c))) })))

// Once the memberships are erased, the dates name nobody.
addPersonalData('follows', 'circleCheckins', {
  read: (userId) =>
    listMembershipsOf(userId).flatMap((member) =>
      datesOf(member).map((date) => ({ circleId: member.circleId, date })),
    ),
})
