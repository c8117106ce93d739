import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { deleteJson, getJson, getRecord, postForResult, postJson } from '@/core/server/requestClient'
import { sendOnce } from '@/payments/sendOnce'
import { type SentInvite, toCoupleChart, toCoupleInvite, toCoupleSummary } from './couple'

/** Each side names only a record of its own. */
export const coupleApi = {
  invite: (myRecordId: string) =>
    sendOnce(`couple-invite:${myRecordId}`, (requestId) =>
      postForResult<SentInvite>('/paipan/couple/invite', { myRecordId, requestId }),
    ),

  getInvite: async (token: string) => toCoupleInvite(await getRecord(path`/paipan/couple/invite/${token}`)),

  accept: (token: string, myRecordId: string) =>
    postForResult<{ chartId: string }>(path`/paipan/couple/${token}/accept`, { myRecordId }),

  reject: (token: string) => postJson(path`/paipan/couple/${token}/reject`),

  detail: async (id: string) => toCoupleChart(await getRecord(path`/paipan/couple/${id}`)),

  mine: async () => listIn(await getJson('/paipan/couple/mine')).map(toCoupleSummary),

  remove: (id: string) => deleteJson(path`/paipan/couple/${id}`),
}
