import { Refusal } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import type { CircleRole } from '@/circles/browse/roles'
import { type Membership, needCircle } from './circles'
import { firstMemberships } from './firstCircles'

/** Who is what in which circle. Every list, count and right is read from here. */
export const memberships = keep(firstMemberships)

export const hasExpired = ({ expireAt }: Membership) =>
  expireAt !== null && Date.parse(expireAt) <= Date.now()

/** Also one that has run out. */
export const findMembership = (circleId: string, userId: string | undefined) =>
  memberships.records.find((one) => one.circleId === circleId && one.userId === userId)

/** Undefined for a visitor, a stranger, and somebody whose year is over. */
export function findMember(circleId: string, userId: string | undefined): Membership | undefined {
  const membership = findMembership(circleId, userId)
  return membership && !hasExpired(membership) ? membership : undefined
}

export const listMembers = (circleId: string) =>
  memberships.records.filter((one) => one.circleId === circleId && !hasExpired(one))

export const listMembershipsOf = (userId: string | undefined) =>
  memberships.records.filter((one) => one.userId === userId && !hasExpired(one))

export const findOwnerId = (circleId: string) =>
  memberships.records.find((one) => one.circleId === circleId && one.role === 'OWNER')?.userId ?? ''

/** Refuses an unknown circle, and everybody who is not in it now. */
export function needMember(circleId: string, userId: string | undefined): Membership {
  needCircle(circleId)
  const membership = findMembership(circleId, userId)
  if (!membership) throw new Refusal('请先加入圈子', 403, 403)
  if (hasExpired(membership)) throw new Refusal('会员已到期，续费后继续查看圈内内容', 403, 403)
  return membership
}

/** `roles` is one of the sets of `roles.ts`, such as `managerRoles`. */
export function needRole(circleId: string, userId: string | undefined, roles: readonly CircleRole[]) {
  const member = needMember(circleId, userId)
  if (!roles.includes(member.role)) throw new Refusal('你在本圈没有这项权限', 403, 403)
  return member
}

type EntryCheck = (circleId: string, userId: string) => void
const entryChecks: EntryCheck[] = []

/** For whoever knows why somebody may not come in; the check throws a refusal. */
export function addEntryCheck(check: EntryCheck): void {
  entryChecks.push(check)
}

/** Asked before somebody joins, asks to join or pays for it. */
export function needEntry(circleId: string, userId: string): void {
  for (const check of entryChecks) check(circleId, userId)
}

/** A private circle shows itself only to its members, and to those who may ask to join. */
export function needVisibleCircle(circleId: string, userId = '') {
  const circle = needCircle(circleId)
  if (circle.isPrivate && !findMember(circleId, userId)) needEntry(circleId, userId)
  return circle
}

/** Somebody who has a record already keeps it, with their role; `given` is written into it. */
export function addMember(circleId: string, userId: string, given: Partial<Membership> = {}): Membership {
  const known = findMembership(circleId, userId)
  if (known) return Object.assign(known, given)
  const membership: Membership = {
    id: crypto.randomUUID(),
    circleId,
    userId,
    role: 'MEMBER',
    joinedAt: daysAgo(0),
    expireAt: null,
    ...given,
  }
  memberships.records.push(membership)
  return membership
}

export function removeMember(membership: Membership): void {
  memberships.records = memberships.records.filter((one) => one !== membership)
}

addPersonalData('follows', 'circles', ownRecords(memberships))
