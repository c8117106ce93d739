import { path } from '@/core/server/path'
import { getJson, postJson } from '@/core/server/requestClient'
import { type CheckinResult, type CircleBadge, type CircleGrowth, toCheckinCalendar } from './growth'

export const growthApi = {
  checkInCircle: (id: string) => postJson<CheckinResult>(path`/circles/${id}/checkin`),
  fetchCheckinCalendar: async (id: string) =>
    toCheckinCalendar(await getJson(path`/circles/${id}/checkin/calendar`)),
  fetchCircleGrowth: (id: string) => getJson<CircleGrowth>(path`/circles/${id}/growth`),
  fetchCircleBadges: (id: string) => getJson<{ badges: CircleBadge[] }>(path`/circles/${id}/badges`),
}
