import { Refusal } from '@server/base/answers'
import { waitForReview } from '@server/base/later'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import { type Membership, needCircle, tellAbout } from '@server/circles/browse/circles'
import { addEntryCheck, removeMember } from '@server/circles/browse/memberships'
import { refundRemoved } from '@server/circles/leaving/requests'
import { type SanctionStatus, sanctionTypes } from '@/circles/governance/sanction'
import { countDaysUntil } from '@/core/format'
import { firstSanctions } from './firstSanctions'
import { makeSanction, type NewSanction, type Sanction } from './sanctionRecord'
import { configOf } from './settings'

const daysToAppeal = 3

/** The newest first. */
export const sanctions = keep(firstSanctions)

export function statusOf({ appeal, isLifted, expiresAt }: Sanction): SanctionStatus {
  if (appeal?.status === 'UPHELD') return 'REVOKED'
  if (isLifted) return 'LIFTED'
  return expiresAt && expiresAt <= daysAgo(0) ? 'EXPIRED' : 'ACTIVE'
}

export const isAppealable = ({ appeal, createdAt }: Sanction) => !appeal && createdAt > daysAgo(daysToAppeal)

const listInForce = (circleId: string, userId: string, type: Sanction['type']) =>
  sanctions.records.filter(
    (one) =>
      one.circleId === circleId && one.userId === userId && one.type === type && statusOf(one) === 'ACTIVE',
  )

const targetOf = ({ id }: Sanction) => ({ targetType: 'CIRCLE_VIOLATION', targetId: id })

export function toNotice(sanction: Sanction) {
  const { circleId, type, reason = '' } = sanction
  const title = `你在「${needCircle(circleId).name}」被${sanctionTypes[type].label}`
  const why = reason.replace(/[^。！？]$/, '$&。')
  return { ...targetOf(sanction), title, content: `${why}如有异议，可在 72 小时内申诉。` }
}

function impose(given: NewSanction): Sanction {
  const sanction = makeSanction(given)
  sanctions.records.unshift(sanction)
  tellAbout(needCircle(sanction.circleId), sanction.userId, toNotice(sanction))
  return sanction
}

/** A strike. The one that reaches the circle's threshold mutes the member, and the count begins anew. */
export function warn(circleId: string, userId: string, cause: Pick<Sanction, 'reason' | 'evidence'>): void {
  const { warningThreshold, warningResetDays, muteDays } = configOf(circleId)
  const earlier = listInForce(circleId, userId, 'WARNING').filter(({ muteId }) => !muteId)
  const strike = { circleId, userId, ...cause, strikeCount: earlier.length + 1 }
  const warning = impose({ ...strike, type: 'WARNING', expiresAt: daysAgo(-warningResetDays) })
  if (strike.strikeCount < warningThreshold) return
  const reason = `累计 ${strike.strikeCount} 次警告，按圈规阶梯自动禁言。`
  const mute = impose({ ...strike, type: 'MUTE', auto: true, reason, expiresAt: daysAgo(-muteDays) })
  for (const spent of [warning, ...earlier]) spent.muteId = mute.id
}

/** Puts somebody out against their will. Where they may come back, it is over at once and only stays on record. */
export function expelMember(member: Membership): void {
  const { circleId, userId } = member
  impose({
    circleId,
    userId,
    type: 'REMOVE',
    reason: '圈主将你移出了圈子。',
    strikeCount: listInForce(circleId, userId, 'WARNING').length,
    expiresAt: configOf(circleId).removeBanRejoin ? undefined : daysAgo(0),
  })
  refundRemoved(member)
  removeMember(member)
}

export function needVoice(circleId: string, userId: string): void {
  const [mute] = listInForce(circleId, userId, 'MUTE')
  if (mute) throw new Refusal(`你在本圈已被禁言，${countDaysUntil(mute.expiresAt)} 天内解除`, 403, 403)
}

addEntryCheck((circleId, userId) => {
  if (listInForce(circleId, userId, 'REMOVE').length)
    throw new Refusal('你已被移出该圈子，暂不能重新加入', 403, 403)
})

/** The sanction stays in force while the platform decides. */
export function lodgeAppeal(sanction: Sanction, content: string): void {
  const appeal: Sanction['appeal'] = { status: 'PENDING', content, createdAt: daysAgo(0) }
  sanction.appeal = appeal
  waitForReview({
    ...targetOf(sanction),
    id: `appeal-${sanction.id}`,
    title: `对「${needCircle(sanction.circleId).name}」${sanctionTypes[sanction.type].label}的申诉`,
    userId: sanction.userId,
    approve() {
      Object.assign(appeal, { status: 'UPHELD', resolution: '经复核，现有材料不足以认定违规。' })
      const mute = sanctions.records.find(({ id }) => id === sanction.muteId)
      if (mute && statusOf(mute) === 'ACTIVE') mute.isLifted = true
    },
    refuse: (resolution) => Object.assign(appeal, { status: 'REJECTED', resolution }),
  })
}

addPersonalData('follows', 'circleSanctions', ownRecords(sanctions, ['reason']))
