import { type Account, hasRole, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { waitForReview } from '@server/base/later'
import { readBody, readText } from '@server/base/readBody'
import { daysAgo, keep } from '@server/base/records'
import { listCountedPosts, needCircle } from '@server/circles/browse/circles'
import { listMembers, listMembershipsOf, needRole } from '@server/circles/browse/memberships'
import { Hono } from 'hono'
import { managerRoles } from '@/circles/browse/roles'
import type { PublishGrantStatus } from '@/video/publishGrants'
import { firstVideos } from './firstVideos'
import { videos } from './videos'

type GrantState = 'PENDING' | 'APPROVED' | 'REJECTED'

/** By circle. Those whose films everybody sees from the start have theirs. */
const grants = keep(
  () => new Map(firstVideos().map(({ circleId }): [string, GrantState] => [circleId, 'APPROVED'])),
)

const isPlatformAdmin = (user: Account) => hasRole(user, 'PLATFORM_ADMIN')
const isGranted = (circleId: string) => grants.records.get(circleId) === 'APPROVED'

export const mayPublishEverywhere = (user: Account, circleId: string) =>
  isPlatformAdmin(user) || isGranted(circleId)

/** What is required is cut to the size of the stand-in's circles. */
function measureGrowth(circleId: string) {
  const measure = (current: number, required: number) => ({ current, required, passed: current >= required })
  const works = [...listCountedPosts(), ...videos.records].filter((work) => work.circleId === circleId)
  const age = Date.now() - Date.parse(needCircle(circleId).createdAt)
  return {
    operatingDays: measure(Math.floor(age / 86_400_000), 30),
    members: measure(listMembers(circleId).length, 40),
    works: measure(works.length, 3),
    recentWorks: measure(works.filter(({ createdAt }) => createdAt > daysAgo(30)).length, 2),
  }
}

const hasGrown = (circleId: string) => Object.values(measureGrowth(circleId)).every(({ passed }) => passed)

export const routes = new Hono()

routes.get('/circle-publish-grants/status', (c) => {
  const user = needUser(c)
  const circles = listMembershipsOf(user.id).map(({ circleId: id }) => {
    const status = grants.records.get(id)
    return {
      id,
      name: needCircle(id).name,
      canPublish: isGranted(id),
      identityReady: user.identityVerified,
      regularEligible: hasGrown(id),
      activeGrant: status && { status },
      progress: measureGrowth(id),
    }
  })
  const status: PublishGrantStatus = {
    isPlatformAdmin: isPlatformAdmin(user),
    canPublish: circles.some(({ canPublish }) => canPublish),
    identityLevel: user.identityVerified ? 'L1' : 'NONE',
    circles,
  }
  return c.json(success(status))
})

routes.post('/circle-publish-grants/apply', async (c) => {
  const user = needUser(c)
  const { id, name } = needCircle(readText((await readBody(c)).circleId))
  needRole(id, user.id, managerRoles)
  if (!user.identityVerified) throw new Refusal('请先完成实名认证', 403, 403)
  if (!hasGrown(id)) throw new Refusal('圈子还未达到申请条件')
  if ((grants.records.get(id) ?? 'REJECTED') === 'REJECTED') {
    grants.records.set(id, 'PENDING')
    waitForReview({
      id: `video-grant-${id}`,
      targetType: 'CREATOR',
      title: `「${name}」的短视频发布授权`,
      userId: user.id,
      approve: () => void grants.records.set(id, 'APPROVED'),
      refuse: () => void grants.records.set(id, 'REJECTED'),
    })
  }
  return c.json(success({ status: grants.records.get(id) }))
})
