import { type Account, needUser } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { type Notice, notify } from '@server/base/notify'
import { keep } from '@server/base/records'
import type { Context } from 'hono'
import { firstStations } from './seeds/stations'

export interface Station {
  id: string
  ownerId: string
  name: string
  type?: 'center' | 'academy' | 'studio' | 'partner'
  status: 'PENDING' | 'ACTIVE' | 'REJECTED' | 'DISABLED'
  city: string
  address: string
  phone: string
  intro: string
  tags: string[]
  facilities: string[]
  cover?: string
  photos: string[]
  brandStory: string
  featuredTeacherIds: string[]
  businessHours: { day: string; isOpen: boolean; open?: string; close?: string }[]
  /** Goods of the mall that can be seen here. */
  shownGoodsIds: string[]
}

export type StationFacts = Pick<Station, 'id' | 'ownerId' | 'name' | 'city' | 'address'> & Partial<Station>

export const makeStation = (facts: StationFacts): Station => ({
  status: 'ACTIVE',
  phone: '',
  intro: '',
  tags: [],
  facilities: [],
  photos: [],
  brandStory: '',
  featuredTeacherIds: [],
  businessHours: [],
  shownGoodsIds: [],
  ...structuredClone(facts),
})

export const stations = keep(() => firstStations.map(makeStation))

/** Of one city, or of all. */
export const listOpenStations = (city?: string) =>
  stations.records.filter(
    (station) => station.status === 'ACTIVE' && (city === undefined || station.city === city),
  )

export const findStation = (id: string) => stations.records.find((station) => station.id === id)

/** What a visitor has just done. */
export const tellOwner = (stationId: string, { id: fromUserId }: Account, notice: Omit<Notice, 'type'>) =>
  notify(findStation(stationId)!.ownerId, { type: 'SYSTEM', targetId: stationId, fromUserId, ...notice })

export const isStationOpen = (id: string) => findStation(id)?.status === 'ACTIVE'

export const runsStation = (userId: string | undefined, stationId: string) =>
  !!userId && findStation(stationId)?.ownerId === userId

/** One that is not open is there for its owner alone. */
export function needStation(id: string, viewerId?: string): Station {
  if (!isStationOpen(id) && !runsStation(viewerId, id)) throw new Refusal('驿站不存在或已停业', 404, 404)
  return findStation(id)!
}

/** Refuses all but the one who runs it. */
export function needOwnStation(c: Context, id: string): Station {
  if (!runsStation(needUser(c).id, id)) throw new Refusal('无权管理该驿站', 403, 403)
  return findStation(id)!
}

export const describeStation = ({ ownerId, shownGoodsIds, ...station }: Station) => station

/** As a course, an event or a product names it. */
export function describeVenue(stationId: string) {
  const { id, name, city, address, phone } = findStation(stationId)!
  return { id, name, city, address, phone }
}
