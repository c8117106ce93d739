import { findAccount, grantRole, needUser } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'
import type { Context } from 'hono'
import { firstStations } from './firstStations'
import { isActive, type Term } from './term'

export interface Station extends Term {
  id: string
  /** Its master; nobody has two. */
  userId: string
  name: string
  /** What its links carry as `ref`. Unique, whatever its capitals. */
  code: string
  logo: string
  themeColor: string
  intro: string
  templateId: string
  /** Whose team it is in. */
  operatorId?: string
  createdAt: string
}

export const stations = keep((): Station[] => {
  const first = firstStations()
  for (const { userId, expireAt } of first) if (expireAt) grantRole(findAccount(userId)!, 'STATION_MASTER')
  return first
})
addPersonalData('profile', 'station', ownRecords(stations))

export const findStation = (id?: string) => stations.records.find((station) => station.id === id)

export const findStationOf = (userId: string) => stations.records.find((station) => station.userId === userId)

export const findStationByCode = (code: string) =>
  stations.records.find((station) => station.code.toUpperCase() === code.toUpperCase())

/** The station in service that a link names, by its code or by its master. */
export function findReferringStation(referrer = ''): Station | undefined {
  const station = findStationOf(referrer) ?? findStationByCode(referrer)
  return station && isActive(station) ? station : undefined
}

/** In any state. The pages know who has not enrolled by these words. */
export function needOwnStation(c: Context): Station {
  const station = findStationOf(needUser(c).id)
  if (!station) throw new Refusal('您还没有开通分站', 403, 403)
  return station
}

/** For a call that names the station. */
export function needOwnStationById(c: Context, id?: string): Station {
  const station = needOwnStation(c)
  if (station.id !== id) throw new Refusal('只能管理自己的分站', 403, 403)
  return station
}

/** For visitors: only a station in service is there. */
export function needOpenStation(code: string): Station {
  const station = findStationByCode(code)
  if (!station || !isActive(station)) throw new Refusal('分站不存在或未开通', 404, 404)
  return station
}
