import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, postForResult } from '@/core/server/requestClient'
import { type OfflineCourseRegistration, type StationTeacher, toStationTeacher } from './offlineRecords'

type Roster = OfflineCourseRegistration[]
const rosterPageSize = 100

/** What both `offlineApi` and `offlineManageApi` offer. */
export const sharedCalls = {
  async getStationTeachers(stationId: string): Promise<StationTeacher[]> {
    const answer = await getJson(path`/offline/stations/${stationId}/teachers`)
    return listIn(answer, 'teachers').map(toStationTeacher)
  },

  /** The whole roster, or nothing: a page that fails fails the call. */
  async getRegistrations(courseId: string): Promise<Roster> {
    const roster: Roster = []
    for (let page = 1; ; page++) {
      const answer = await getJson<Roster | { registrations?: Roster; total?: number | string } | null>(
        path`/offline/courses/${courseId}/registrations?page=${page}&pageSize=${rosterPageSize}`,
      )
      if (Array.isArray(answer)) return [...roster, ...answer]
      const entries = answer?.registrations ?? []
      roster.push(...entries)
      if (entries.length < rosterPageSize || roster.length >= (Number(answer?.total) || 0)) return roster
    }
  },

  signIn: (stationId: string, qrCode: string) =>
    postForResult<OfflineCourseRegistration>(path`/offline/courses/sign-in?stationId=${stationId}`, {
      qrCode,
    }),

  signInByCode: (courseId: string, code: string) =>
    postForResult<OfflineCourseRegistration>('/offline/courses/verify-code', { courseId, code }),
}
