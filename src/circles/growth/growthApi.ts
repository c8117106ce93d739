import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getRecord, postForResult } from '@/core/server/requestClient'
import { type CheckinResult, toCheckinCalendar, toCircleBadge, toCircleGrowth } from './growth'

export const growthApi = {
  checkInCircle: (id: string) => postForResult<CheckinResult>(path`/circles/${id}/checkin`),
  fetchCheckinCalendar: async (id: string) =>
    toCheckinCalendar(await getJson(path`/circles/${id}/checkin/calendar`)),
  fetchCircleGrowth: async (id: string) => toCircleGrowth(await getRecord(path`/circles/${id}/growth`)),
  fetchCircleBadges: async (id: string) =>
    listIn(await getJson(path`/circles/${id}/badges`), 'badges').map(toCircleBadge),
}
