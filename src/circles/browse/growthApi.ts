import { path } from '@/core/server/path'
import { getJson, postJson } from '@/core/server/requestClient'
import { toList } from '@/core/server/sent'
import { type CheckinResult, type CircleBadge, type CircleGrowth, toCheckinCalendar } from './growth'

export const growthApi = {
  checkInCircle: (id: string) => postJson<CheckinResult>(path`/circles/${id}/checkin`),
  fetchCheckinCalendar: async (id: string) =>
    toCheckinCalendar(await getJson(path`/circles/${id}/checkin/calendar`)),
  async fetchCircleGrowth(id: string) {
    const growth = await getJson<CircleGrowth | null>(path`/circles/${id}/growth`)
    if (!growth?.me || !Array.isArray(growth.leaderboard)) throw new Error('加载失败')
    return growth
  },
  fetchCircleBadges: async (id: string) =>
    toList((await getJson<{ badges?: CircleBadge[] } | null>(path`/circles/${id}/badges`))?.badges),
}
