import { circleApi } from '@/circles/browse/circleApi'
import { countDaysUntil, formatDate, readTime } from '@/core/format'
import { settleAll } from '@/core/server/settleAll'

/** What the member is about to give up. Either read may fail: whether there is a refund is the preview's to say. */
export async function readStanding(circleId: string) {
  const { answers } = await settleAll({
    circle: circleApi.fetchCircleDetail(circleId),
    status: circleApi.fetchMembershipStatus(circleId, false, { throwOnError: true }),
  })
  const { circle, status } = answers
  let problem = circle ? '' : '圈子信息读取失败'
  if (!status?.joined) problem = status ? '当前未查到有效圈内身份' : '会员状态暂无法确认'

  const kind = circle?.type === 'YEARLY' ? '年费会员' : '付费会员'
  const joined = readTime(status?.joinedAt)
  const daysUsed = joined && Math.max(0, Math.floor((Date.now() - joined.ms) / 86_400_000))
  const daysLeft = countDaysUntil(status?.expireAt)
  const join = (...parts: unknown[]) => parts.filter(Boolean).join(' · ')
  return {
    circle,
    problem,
    daysLeft,
    memberLine: join(
      problem && !joined ? '会员状态待确认' : kind,
      joined && `已使用 ${daysUsed} 天`,
      daysLeft && `剩余 ${daysLeft} 天`,
    ),
    billLine: circle
      ? join(circle.name, kind, joined && `${formatDate(joined.ms).replaceAll('-', '/')} 加入`)
      : '',
  }
}

export type Standing = Awaited<ReturnType<typeof readStanding>>
