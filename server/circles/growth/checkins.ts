import { memberId, readerId } from '@server/base/accounts'
import { toBeijingDate } from '@server/base/beijingTime'
import { fellows } from '@server/base/fellows'
import { addPersonalData } from '@server/base/personalData'
import { keep } from '@server/base/records'
import type { Membership } from '@server/circles/browse/circles'
import { firstMemberships } from '@server/circles/browse/firstCircles'
import { listMembershipsOf } from '@server/circles/browse/memberships'

const day = 86_400_000
const bonusOnDay: Partial<Record<number, number>> = { 7: 20, 30: 50 }

export interface Checkin {
  date: string
  /** Which day of an unbroken run it is. */
  streak: number
  expGained: number
}

/** The date in Beijing, so many days ago. */
export const dateOf = (daysBack = 0) => toBeijingDate(Date.now() - daysBack * day)

function append(earlier: Checkin[], date: string): Checkin {
  const last = earlier.at(-1)
  const streak = last && Date.parse(date) - Date.parse(last.date) === day ? last.streak + 1 : 1
  const checkin = { date, streak, expGained: 10 + (bonusOnDay[streak] ?? 0) }
  earlier.push(checkin)
  return checkin
}

/** For how many days up to yesterday somebody has been at it, and on which of them they were not. */
function findHabit({ circleId, userId }: Membership): { days: number; missed?: number } {
  if (circleId === '103' && userId === readerId) return { days: 24, missed: 13 }
  if (circleId === '101' && userId === memberId) return { days: 18, missed: 7 }
  const place = fellows.findIndex(({ id }) => id === userId)
  return { days: place % 4 === 1 ? 2 + ((place * 7 + Number(circleId)) % 41) : 0 }
}

function firstCheckins(member: Membership): Checkin[] {
  const { days, missed } = findHabit(member)
  const own: Checkin[] = []
  const daysIn = Math.floor((Date.now() - Date.parse(member.joinedAt)) / day)
  for (let back = Math.min(days, daysIn); back > 0; back--) if (back !== missed) append(own, dateOf(back))
  return own
}

/** By the id of the membership, the oldest first. */
const checkins = keep(() => new Map(firstMemberships().map((member) => [member.id, firstCheckins(member)])))

export const listCheckins = ({ id }: Membership) => checkins.records.get(id) ?? []

export const hasCheckedIn = (member: Membership) => listCheckins(member).at(-1)?.date === dateOf()

export function checkIn(member: Membership): Checkin {
  const own = listCheckins(member)
  checkins.records.set(member.id, own)
  return append(own, dateOf())
}

/** A run is unbroken until today has passed. */
export function countStreak(member: Membership): number {
  const last = listCheckins(member).at(-1)
  return last && last.date >= dateOf(1) ? last.streak : 0
}

// Once the memberships are erased, the dates name nobody.
addPersonalData('follows', 'circleCheckins', {
  read: (userId) =>
    listMembershipsOf(userId).flatMap((member) =>
      listCheckins(member).map(({ date }) => ({ circleId: member.circleId, date })),
    ),
})
