import {
  calligrapherId,
  classicistId,
  currentUser,
  describePerson,
  geomancerId,
  hasRole,
  needAccount,
  poetId,
  practitionerId,
} from '@server/base/accounts'
import { success } from '@server/base/answers'
import { fellows } from '@server/base/fellows'
import { hasBlocked, isFollowing, sowMarks } from '@server/content/marks'
import { Hono } from 'hono'
import { countFollows } from './followCounts'
import { countLikesFor, listPublished } from './published'

const followed = [classicistId, practitionerId, poetId, calligrapherId, geomancerId]
for (const [index, { id }] of fellows.entries())
  sowMarks('follow', id, 'user', followed.slice(0, 1 + (index % followed.length)))

/** The first role that a verified person has is their title. */
const titles = [
  ['LECTURER', '讲师'],
  ['INSTITUTE_MEMBER', '研究院成员'],
  ['MERCHANT', '商家'],
  ['STATION_MASTER', '分站站长'],
  ['CIRCLE_OWNER', '圈主'],
]

/** A person's page: who they are, and what they have published. */
export const routes = new Hono()

routes.get('/users/:id/public-profile', (c) => {
  const [account, readerId] = [needAccount(c.req.param('id')), currentUser(c)?.id]
  const { id, identityVerified } = account
  const { following: followingCount, followers: followerCount } = countFollows(id, readerId)
  const stats = { followingCount, followerCount, likeCount: countLikesFor(id) }
  return c.json(
    success({
      profile: {
        ...describePerson(id),
        verified: identityVerified,
        verifiedTitle: identityVerified ? titles.find(([role]) => hasRole(account, role))?.[1] : undefined,
      },
      stats,
      hiddenStats: Object.entries(stats).flatMap(([name, count]) => (count === undefined ? name : [])),
      isFollowing: isFollowing(readerId, id),
      isMutualFollow: Boolean(readerId && isFollowing(readerId, id) && isFollowing(id, readerId)),
      isSelf: readerId === id,
    }),
  )
})

routes.get('/users/:id/published', (c) => {
  const [{ id }, readerId] = [needAccount(c.req.param('id')), currentUser(c)?.id]
  return c.json(success({ list: hasBlocked(readerId, id) ? [] : listPublished(id, readerId) }))
})
