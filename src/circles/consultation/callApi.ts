import { path } from '@/core/server/path'
import { getJson, postJson } from '@/core/server/requestClient'
import { type Sent, toList, toNumber } from '@/core/server/sent'
import type { ConsultCall } from './call'

export const callApi = {
  fetchMyConsultCalls: async () => toList(await getJson<ConsultCall[] | null>('/consult-calls/my')),

  async fetchMyConsultCallPage(page: number) {
    const answer = await getJson<Sent<{ items: ConsultCall[]; total: number }> | null>(
      path`/consult-calls/my-page?page=${page}&pageSize=20`,
    )
    return { items: toList(answer?.items), total: toNumber(answer?.total) }
  },

  rateCall: (id: string, rating: number, tags: string[], comment: string) =>
    postJson(path`/consult-calls/${id}/rate`, { rating, tags, comment: comment || undefined }),

  disputeCall: (id: string, reason: string) => postJson(path`/consult-calls/${id}/dispute`, { reason }),
}
