import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { daysAgo } from '@server/base/records'
import { needCircle } from '@server/circles/browse/circles'
import { findMembership } from '@server/circles/browse/memberships'
import { listConsultEarnings } from '@server/circles/consultation/earnings'
import { listQuestions } from '@server/circles/consultation/questions'
import { listPostsOf, measure } from '@server/circles/growth/standing'
import { listMarksBy } from '@server/content/marks'
import { rooms } from '@server/live/rooms/rooms'
import { Hono } from 'hono'
import type { CircleAnnualReport } from '@/circles/renewal/renewal'

const ofLastYear = <T extends { createdAt: string }>(records: T[]) =>
  records.filter(({ createdAt }) => createdAt > daysAgo(365))

export const routes = new Hono()

// Also for somebody whose year is over: they are the ones who think of renewing.
routes.get('/circles/:id/annual-report', (c) => {
  const member = findMembership(needCircle(c.req.param('id')).id, needUser(c).id)
  if (!member) throw new Refusal('你还不是该圈子成员', 403, 403)
  const { circleId, userId } = member
  const posts = ofLastYear(listPostsOf(member))
  const seen = ofLastYear(listMarksBy('view', userId)).map(({ targetId }) => targetId)
  const earned = ofLastYear(listConsultEarnings(circleId)).filter(({ expertId }) => expertId === userId)
  const report: CircleAnnualReport = {
    joinedDays: measure(member).joinedDays,
    posts: posts.length,
    likesReceived: posts.reduce((sum, { likes }) => sum + likes, 0),
    questions: ofLastYear(listQuestions()).filter(
      (one) => one.circleId === circleId && one.askerId === userId,
    ).length,
    liveCount: rooms.records.filter((room) => room.circleId === circleId && seen.includes(room.id)).length,
    earningsRmb: earned.length ? earned.reduce((sum, { amount }) => sum + amount, 0) : undefined,
  }
  return c.json(success(report))
})
