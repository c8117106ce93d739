import { path } from '@/core/server/path'
import { getJson, postJson } from '@/core/server/requestClient'
import type { ContentReport } from './contentReport'

export const complaintApi = {
  /** Resolves the id of the report; empty when the server names none. */
  async file(report: Pick<ContentReport, 'targetType' | 'targetId' | 'reason'>): Promise<string> {
    const answer = await postJson<{ id?: string; report?: { id?: string } } | null>('/audit/reports', report)
    return String(answer?.report?.id ?? answer?.id ?? '')
  },

  async listMine(): Promise<ContentReport[]> {
    const answer = await getJson<{ items?: ContentReport[] } | null>(
      '/interaction/report/mine?page=1&pageSize=100',
    )
    return Array.isArray(answer?.items) ? answer.items : []
  },

  detail: (id: string) => getJson<ContentReport | null>(path`/interaction/report/mine/${id}`),
}
