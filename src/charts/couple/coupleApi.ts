import { path } from '@/core/server/path'
import { deleteJson, getJson, postJson } from '@/core/server/requestClient'
import type { CoupleChart, CoupleChartSummary, CoupleInvite, SentInvite } from './couple'

/** Each side names only a record of its own. */
export const coupleApi = {
  invite: (myRecordId: string) => postJson<SentInvite>('/paipan/couple/invite', { myRecordId }),

  getInvite: (token: string) => getJson<CoupleInvite>(path`/paipan/couple/invite/${token}`),

  accept: (token: string, myRecordId: string) =>
    postJson<{ chartId: string }>(path`/paipan/couple/${token}/accept`, { myRecordId }),

  reject: (token: string) => postJson(path`/paipan/couple/${token}/reject`),

  async detail(id: string): Promise<CoupleChart> {
    const chart = await getJson<CoupleChart>(path`/paipan/couple/${id}`)
    return { ...chart, analysisContent: chart.analysisContent ?? '' }
  },

  mine: async () => (await getJson<CoupleChartSummary[] | null>('/paipan/couple/mine')) ?? [],

  remove: (id: string) => deleteJson(path`/paipan/couple/${id}`),
}
