import type { CircleSummary } from '@/circles/browse/circle'
import { circleApi } from '@/circles/browse/circleApi'
import type { CirclePost } from '@/circles/browse/circlePost'

/** A post away from its circle. */
export interface CircleActivityItem extends CirclePost {
  circleId: string
  circleName: string
}

export const circlesInActivity = 6
const postsOfEach = 2
const longestActivity = 8

const timeOf = ({ createdAtRaw }: CirclePost) => Date.parse(createdAtRaw) || 0

/** The newest of what stands at the top of the person's first circles. Each circle may fail alone. */
export async function readActivity(circles: CircleSummary[]) {
  const reads = circles.slice(0, circlesInActivity).map(async ({ id: circleId, name: circleName }) => {
    const { data } = await circleApi.fetchCirclePosts(circleId, { throwOnError: true })
    return data.slice(0, postsOfEach).map((post): CircleActivityItem => ({ ...post, circleId, circleName }))
  })
  const outcomes = await Promise.allSettled(reads)
  const items = outcomes.flatMap((outcome) => (outcome.status === 'fulfilled' ? outcome.value : []))
  return {
    items: items.sort((one, other) => timeOf(other) - timeOf(one)).slice(0, longestActivity),
    hasPartlyFailed: outcomes.some(({ status }) => status === 'rejected'),
  }
}
