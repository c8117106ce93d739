import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson } from '@/core/server/requestClient'
import { type FunnelStats, type TrendPoint, toEarningsTrend } from './growth'

/** How the signed-in person's own station is growing. */
export const growthApi = {
  getStationPanelTrends: async () =>
    toEarningsTrend(listIn<TrendPoint>(await getJson('/station/dashboard/trends'), 'trends')),

  getFunnel: (days: number) => getJson<FunnelStats | null>(path`/track/funnel?days=${days}`),
}
