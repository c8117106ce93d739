import { path } from '@/core/server/path'
import { getJson } from '@/core/server/requestClient'
import type { SameCityResources, StationPage } from './offlineRecords'

/** The stations as a learner sees them; their owners use `offlineManageApi`. */
export const offlineApi = {
  /** As the server lists them: not all need be names. */
  async discoverCities(): Promise<unknown[]> {
    const answer = await getJson<{ cities?: unknown } | null>('/offline/stations/cities')
    return Array.isArray(answer?.cities) ? answer.cities : []
  },

  discoverStationPage: (city: string, page = 1, pageSize = 12) =>
    getJson<StationPage>(path`/offline/stations/discover?city=${city}&page=${page}&pageSize=${pageSize}`),

  getSameCityResources: (city: string) =>
    getJson<SameCityResources | null>(path`/offline/same-city/resources?city=${city}`),
}
