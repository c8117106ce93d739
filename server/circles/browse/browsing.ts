import { currentUser, describePerson, needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { noteView } from '@server/content/marks'
import { Hono } from 'hono'
import { circleRoles } from '@/circles/browse/roles'
import { circles, listCountedPosts, needCircle } from './circles'
import { describeCircle } from './describeCircle'
import { findMember, listMembers, listMembershipsOf, needVisibleCircle } from './memberships'

type Described = ReturnType<typeof describeCircle>

const activityOf = ({ todayActive, postCount, memberCount }: Described) =>
  todayActive * 10 + postCount * 2 + memberCount

const measures = new Map<string | undefined, (circle: Described) => number>([
  ['memberCount', ({ memberCount }) => memberCount],
  ['postCount', ({ postCount }) => postCount],
])

/** All circles, the liveliest first unless `sortBy` names another measure. */
export function rankCircles(userId?: string, sortBy?: string) {
  const measure = measures.get(sortBy) ?? activityOf
  return circles.records
    .filter(({ isPrivate }) => !isPrivate)
    .map((circle) => describeCircle(circle, userId))
    .sort((one, other) => measure(other) - measure(one))
    .map((circle, place) => ({ ...circle, rank: place + 1 }))
}

const hotPlaces = 3

export const routes = new Hono()

routes.get('/circles', (c) => {
  const { category, keyword = '' } = c.req.query()
  const wanted = keyword.trim().toLowerCase()
  const found = rankCircles(currentUser(c)?.id)
    .filter(({ tags }) => !category || tags.some((tag) => tag.includes(category))) // 国学文化 is 国学, too
    .filter(({ name, intro, tags }) =>
      [name, intro, ...tags].some((text) => text.toLowerCase().includes(wanted)),
    )
    .map(({ rank, ...circle }) => ({ ...circle, rank: rank <= hotPlaces ? rank : undefined }))
  const { items, ...page } = cutPage(c, found)
  return c.json(success({ data: items, ...page }))
})

routes.get('/circles/ranking', (c) =>
  c.json(success(cutPage(c, rankCircles(currentUser(c)?.id, c.req.query('sortBy'))))),
)

routes.get('/circles/my', (c) => {
  const { id } = needUser(c)
  const own = listMembershipsOf(id)
    .sort((one, other) => other.joinedAt.localeCompare(one.joinedAt))
    .map((membership) => ({ ...membership, circle: describeCircle(needCircle(membership.circleId), id) }))
  return c.json(success(own))
})

routes.get('/circles/my-stats', (c) => {
  const { id } = needUser(c)
  const own = listCountedPosts().filter(({ authorId }) => authorId === id)
  return c.json(
    success({
      joinedCount: listMembershipsOf(id).length,
      postCount: own.length,
      likeReceived: own.reduce((sum, { likes }) => sum + likes, 0),
    }),
  )
})

routes.get('/circles/:id', (c) => {
  const userId = currentUser(c)?.id
  const circle = needVisibleCircle(c.req.param('id'), userId)
  const membership = findMember(circle.id, userId) ?? null
  noteView(userId, 'circle', circle.id)
  return c.json(success({ ...describeCircle(circle, userId), announcement: circle.announcement, membership }))
})

routes.get('/circles/:id/members', (c) => {
  const { id: circleId } = needVisibleCircle(c.req.param('id'), currentUser(c)?.id)
  const written = listCountedPosts().filter((post) => post.circleId === circleId)
  const byRole = listMembers(circleId).sort(
    (one, other) => circleRoles.indexOf(one.role) - circleRoles.indexOf(other.role),
  )
  const { items, ...page } = cutPage(c, byRole)
  const members = items.map(({ id, userId, role, title, joinedAt }) => ({
    id,
    userId,
    role,
    title,
    joinedAt,
    user: describePerson(userId),
    postCount: written.filter(({ authorId }) => authorId === userId).length,
  }))
  return c.json(success({ members, ...page }))
})
