import { listOpenStations } from '@server/business/offline/stations'

/** The stations in town whose teachers include this person. */
export const listStationsOf = (userId: string) =>
  listOpenStations()
    .filter(({ lecturerIds }) => lecturerIds.includes(userId))
    .map(({ id, name }) => ({ stationId: id, name }))
