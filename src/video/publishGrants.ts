import { getJson, postJson } from '@/core/server/requestClient'

const scope = 'SHORT_VIDEO'

export const grantProgressDefaults = [
  { key: 'operatingDays', label: '运营天数', required: 30 },
  { key: 'members', label: '圈友人数', required: 100 },
  { key: 'works', label: '累计作品', required: 30 },
  { key: 'recentWorks', label: '近 30 天新增', required: 8 },
]

export interface CirclePublishStatus {
  id: string
  name: string
  canPublish: boolean
  identityReady: boolean
  /** It has grown enough to apply. */
  regularEligible: boolean
  activeGrant?: { status: string } | null
  progress?: Partial<Record<string, { current: number; required: number; passed: boolean }>>
}

/** Whose films may leave their circle. */
export interface PublishGrantStatus {
  isPlatformAdmin?: boolean
  /** In any circle. */
  canPublish?: boolean
  identityLevel?: string
  circles?: CirclePublishStatus[]
}

export const getPublishGrantStatus = () =>
  getJson<PublishGrantStatus>(`/circle-publish-grants/status?scope=${scope}`)

export const applyForPublishGrant = (circleId: string) =>
  postJson('/circle-publish-grants/apply', { circleId, scopes: [scope], channel: 'REGULAR' })

/** What cannot be found out is not allowed. */
export async function canPublishShortVideo(circleId?: string): Promise<boolean> {
  try {
    const status = await getPublishGrantStatus()
    const holder = circleId ? status.circles?.find(({ id }) => id === circleId) : status
    return status.isPlatformAdmin === true || holder?.canPublish === true
  } catch {
    return false
  }
}

export function publishGuideStateLabel({
  canPublish,
  activeGrant,
  regularEligible,
}: CirclePublishStatus): string {
  if (canPublish) return '已开通'
  if (activeGrant?.status === 'PENDING') return '审核中'
  if (activeGrant?.status === 'REJECTED') return '待完善'
  return regularEligible ? '可申请' : '成长中'
}

export function findNextStep(circle?: CirclePublishStatus) {
  if (!circle) return 'create'
  if (circle.canPublish) return 'publish'
  if (circle.activeGrant?.status === 'PENDING') return 'wait'
  if (!circle.identityReady) return 'verify'
  return circle.regularEligible ? 'apply' : 'grow'
}
