import { onReferredSignUp } from '@server/auth/invitations'
import { addPersonalData } from '@server/base/personalData'
import { daysAgo, keepShared } from '@server/base/records'
import { firstSales } from './firstSales'
import { findReferringStation, findStation, findStationOf, type Station } from './stations'

/** Somebody whom a station has brought. */
export interface Binding {
  /** Of the customer. */
  id: string
  stationId: string
  boundAt: string
}

const bindings = keepShared<Binding>()

/** Between following the link and the first purchase. */
const timeToChoose = 12 * 60_000

// The newest sales come first, so each customer's first purchase is the one that stays in the map.
bindings.sow(() => [
  ...new Map(
    firstSales().map(({ buyerId: id, stationId, createdAt }) => {
      const boundAt = new Date(Date.parse(createdAt) - timeToChoose).toISOString()
      return [id, { id, stationId, boundAt }]
    }),
  ).values(),
])

export const listBindings = (station: Station) =>
  bindings.records.filter(({ stationId }) => stationId === station.id)

/** An application that has never been paid for makes no master. */
const isMaster = (userId: string) => Boolean(findStationOf(userId)?.expireAt)

/** Who has opened a station since stays in the books of their former one, but buys from it no longer. */
export function findStationOfCustomer(userId = ''): Station | undefined {
  if (isMaster(userId)) return undefined
  return findStation(bindings.records.find(({ id }) => id === userId)?.stationId)
}

/** Who has come first keeps the customer, also while their term has run out. A station's master is nobody's customer. */
export function bindCustomer(userId: string, referrer?: string): void {
  const station = findReferringStation(referrer)
  if (!station || isMaster(userId) || findStationOfCustomer(userId)) return
  bindings.remove(({ id }) => id === userId)
  bindings.records.push({ id: userId, stationId: station.id, boundAt: daysAgo(0) })
}

onReferredSignUp(bindCustomer)

addPersonalData('profile', 'stationBinding', {
  read: (userId) => bindings.records.filter(({ id }) => id === userId),
  erase: (userId) => bindings.remove(({ id }) => id === userId),
})
