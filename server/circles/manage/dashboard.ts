import { describePerson, needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { toBeijingDate } from '@server/base/beijingTime'
import { cutPage } from '@server/base/cutPage'
import { daysAgo } from '@server/base/records'
import { needCircle } from '@server/circles/browse/circles'
import { listMembers, listMembershipsOf, needMember } from '@server/circles/browse/memberships'
import { listQuestions } from '@server/circles/consultation/questions'
import { countLikes, describePost, listPosts, namePost, posts } from '@server/circles/posts/posts'
import { Hono } from 'hono'
import { needOfficer } from './access'
import { isRecent, isThisMonth, listDeeds, monthOf } from './activity'
import { listEarnings, listFees, listIncome, sourceNames, sumAmounts, sumOf } from './income'

export const routes = new Hono()

routes.get('/circles/:id/dashboard/overview', (c) => {
  const { circleId } = needOfficer(c, 'dashboard.view')
  const deeds = listDeeds(circleId).filter(isThisMonth)
  const count = (action: string) => deeds.filter((deed) => deed.action === action).length
  const [monthPosts, monthComments, monthLikes] = [count('post'), count('comment'), count('like')]
  const memberCount = listMembers(circleId).length
  return c.json(
    success({
      name: needCircle(circleId).name,
      memberCount,
      newMembers: count('join'),
      monthRevenue: sumAmounts(listFees(circleId).filter(isThisMonth)),
      monthPosts,
      monthComments,
      monthLikes,
      interactionRate: `${Math.round(((monthPosts + monthComments + monthLikes) / memberCount) * 100)}%`,
    }),
  )
})

routes.get('/circles/:id/dashboard/trends', (c) => {
  const { circleId } = needOfficer(c, 'dashboard.view')
  const [members, fees] = [listMembers(circleId), listFees(circleId)]
  const trends = Array.from({ length: 30 }, (_, place) => {
    const date = toBeijingDate(daysAgo(29 - place))
    const newMembers = members.filter(({ joinedAt }) => toBeijingDate(joinedAt) === date).length
    return {
      date,
      newMembers,
      revenue: sumAmounts(fees.filter(({ createdAt }) => toBeijingDate(createdAt) === date)),
    }
  })
  return c.json(success({ trends: trends.filter(({ newMembers, revenue }) => newMembers || revenue) }))
})

routes.get('/circles/:id/dashboard/pending-questions', (c) => {
  const { circleId, userId } = needOfficer(c, 'dashboard.view')
  const questions = listQuestions()
    .filter((one) => one.circleId === circleId && one.answererId === userId && one.status === 'PENDING')
    .sort((one, other) => one.createdAt.localeCompare(other.createdAt))
    .slice(0, 20)
    .map(({ id, title, question, priceCoin, askerId, createdAt }) => ({
      id,
      questionTitle: title,
      question,
      priceCoin,
      asker: describePerson(askerId),
      createdAt,
    }))
  return c.json(success({ questions }))
})

routes.get('/circle-backend/revenue', (c) => {
  const { circleId } = needOfficer(c, 'funds.manage')
  const lines = listIncome(circleId).filter(isThisMonth)
  const totalAmount = sumAmounts(lines)
  const totalGuestPayouts = sumOf(
    listEarnings(circleId)
      .filter(isThisMonth)
      .map(({ guestShare }) => guestShare),
  )
  const ownerRevenue = sumOf([totalAmount, -totalGuestPayouts])
  const period = monthOf(daysAgo(0))
  return c.json(
    success({ totalAmount, totalGuestPayouts, ownerRevenue, totalTransactions: lines.length, period }),
  )
})

routes.get('/circles/:id/dashboard/revenue-breakdown', (c) => {
  const lines = listIncome(needOfficer(c, 'funds.manage').circleId)
  const breakdown = Object.entries(sourceNames).map(([type, label]) => ({
    type,
    label,
    amount: sumAmounts(lines.filter(({ source }) => source === type)),
  }))
  return c.json(success({ breakdown }))
})

routes.get('/circle-backend/overview', (c) => {
  const owned = listMembershipsOf(needUser(c).id).filter(({ role }) => role === 'OWNER')
  const deeds = owned.flatMap(({ circleId }) => listDeeds(circleId))
  const joins = deeds.filter(({ action }) => action === 'join')
  const activeMembers = new Set(deeds.filter(isRecent).map(({ userId }) => userId)).size
  return c.json(
    success({ memberCount: joins.length, activeMembers, monthNewMembers: joins.filter(isThisMonth).length }),
  )
})

routes.get('/circles/:id/leaderboard', (c) => {
  const { circleId } = needMember(c.req.param('id'), needUser(c).id)
  const written = posts.records.filter((post) => post.circleId === circleId)
  const writers = [...new Set(written.map(({ authorId }) => authorId))]
    .map((userId) => ({
      ...describePerson(userId),
      userId,
      postCount: written.filter(({ authorId }) => authorId === userId).length,
    }))
    .sort((one, other) => other.postCount - one.postCount)
  return c.json(success(cutPage(c, writers)))
})

routes.get('/circles/:id/hot-content', (c) => {
  const { circleId, userId } = needMember(c.req.param('id'), needUser(c).id)
  const hottest = listPosts(circleId, userId).sort((one, other) => countLikes(other) - countLikes(one))
  const { items } = cutPage(c, hottest, c.req.query('limit'))
  return c.json(success(items.map((post) => ({ ...describePost(post, userId), title: namePost(post) }))))
})
