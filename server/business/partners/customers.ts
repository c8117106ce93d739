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

// The newest sales come first, so each customer's first purchase is the one that stays in the map.
bindings.sow(() => [
  ...new Map(
    firstSales().map(({ buyerId: id, stationId, createdAt }) => [id, { id, stationId, boundAt: createdAt }]),
  ).values(),
])

export const listBindings = (station: Station) =>
  bindings.records.filter(({ stationId }) => stationId === station.id)

export const findStationOfCustomer = (userId?: string) =>
  findStation(bindings.records.find(({ id }) => id === userId)?.stationId)

/** Who has come first keeps the customer, also while their term has run out. A station's master is nobody's customer. */
export function bindCustomer(userId: string, referrer?: string): void {
  const station = findReferringStation(referrer)
  if (!station || findStationOf(userId) || findStationOfCustomer(userId)) return
  bindings.remove(({ id }) => id === userId)
  bindings.records.push({ id: userId, stationId: station.id, boundAt: daysAgo(0) })
}

onReferredSignUp(bindCustomer)

addPersonalData('profile', 'stationBinding', {
  read: (userId) => bindings.records.filter(({ id }) => id === userId),
  erase: (userId) => bindings.remove(({ id }) => id === userId),
})
