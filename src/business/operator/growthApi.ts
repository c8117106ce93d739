import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getRecord } from '@/core/server/requestClient'
import { type TrendPoint, toEarningsTrend, toFunnelStats } from './growth'

/** How the signed-in person's own station is growing. */
export const growthApi = {
  getStationPanelTrends: async () =>
    toEarningsTrend(listIn<TrendPoint>(await getJson('/station/dashboard/trends'), 'trends')),

  getFunnel: async (days: number) => toFunnelStats(await getRecord(path`/track/funnel?days=${days}`)),
}
