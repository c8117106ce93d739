import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, postJson } from '@/core/server/requestClient'

export interface AdvisorAction {
  label: string
  /** "NAVIGATE" opens the target; any other is only reported. */
  type: string
  target?: string
}

export interface AdvisorInsight {
  id: string
  /** "INFO", "WARN" or "CRITICAL". */
  severity: string
  /** "OPEN" until it has been read. */
  status: string
  content: string
  actions: AdvisorAction[]
}

export const advisorInsightApi = {
  list: async (roleType: string): Promise<AdvisorInsight[]> =>
    listIn<AdvisorInsight>(await getJson(path`/advisor/insights?roleType=${roleType}`), 'insights').map(
      (raw) => ({
        id: raw.id ?? '',
        severity: raw.severity ?? '',
        status: raw.status ?? '',
        content: raw.content ?? '',
        actions: raw.actions ?? [],
      }),
    ),
  read: (id: string) => postJson(path`/advisor/insights/${id}/read`),
  act: (id: string) => postJson(path`/advisor/insights/${id}/act`),
  dismiss: (id: string) => postJson(path`/advisor/insights/${id}/dismiss`),
}
