import { path } from '@/core/server/path'
import { getJson, postJson } from '@/core/server/requestClient'
import { type Sent, toId, toList, toNumber } from '@/core/server/sent'
import type { ConsultCall } from './call'

/** The server's ids may be numbers; the person's own, with which they are compared, is a text. */
const toCall = (call: ConsultCall): ConsultCall => ({ ...call, callerId: toId(call.callerId) })

export const callApi = {
  fetchMyConsultCalls: async () =>
    toList(await getJson<ConsultCall[] | null>('/consult-calls/my')).map(toCall),

  async fetchMyConsultCallPage(page: number) {
    const answer = await getJson<Sent<{ items: ConsultCall[]; total: number }> | null>(
      path`/consult-calls/my-page?page=${page}&pageSize=20`,
    )
    return { items: toList(answer?.items).map(toCall), total: toNumber(answer?.total) }
  },

  rateCall: (id: string, rating: number, tags: string[], comment: string) =>
    postJson(path`/consult-calls/${id}/rate`, { rating, tags, comment: comment || undefined }),

  disputeCall: (id: string, reason: string) => postJson(path`/consult-calls/${id}/dispute`, { reason }),
}
