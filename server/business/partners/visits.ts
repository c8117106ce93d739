import { toBeijingDate } from '@server/base/beijingTime'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import { findStation, type Station } from './stations'

/** Somebody has looked at what a station has pinned. The newest come last. */
export const visits = keep((): { userId: string; stationId: string; createdAt: string }[] => [])
addPersonalData('profile', 'stationVisits', ownRecords(visits))

/** As long as the app remembers a referrer. */
const rememberedDays = 7

/** Of one day's visits to a station the last is kept. */
export function recordVisit(userId: string, { id: stationId }: Station): void {
  visits.records = visits.records.filter(
    (visit) =>
      visit.userId !== userId ||
      visit.stationId !== stationId ||
      toBeijingDate(visit.createdAt) !== toBeijingDate(),
  )
  visits.records.push({ userId, stationId, createdAt: daysAgo(0) })
}

export const findLastVisited = (userId: string) =>
  findStation(
    visits.records.findLast((visit) => visit.userId === userId && visit.createdAt > daysAgo(rememberedDays))
      ?.stationId,
  )
