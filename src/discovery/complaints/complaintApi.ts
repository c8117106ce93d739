import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getRecord, postJson } from '@/core/server/requestClient'
import { type ContentReport, toContentReport } from './contentReport'

export const complaintApi = {
  /** Resolves the id of the report; empty when the server names none. */
  async file(report: Pick<ContentReport, 'targetType' | 'targetId' | 'reason'>): Promise<string> {
    const answer = await postJson<{ id?: string; report?: { id?: string } } | null>('/audit/reports', report)
    return String(answer?.report?.id ?? answer?.id ?? '')
  },

  async listMine(): Promise<ContentReport[]> {
    const answer = await getJson('/interaction/report/mine?page=1&pageSize=100')
    return listIn(answer, 'items').map(toContentReport)
  },

  detail: async (id: string) => toContentReport(await getRecord(path`/interaction/report/mine/${id}`)),
}
