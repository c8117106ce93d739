import { acceptGone } from '@/core/server/apiAnswer'
import { path, toQuery } from '@/core/server/path'
import { deleteJson, getJson, postJson, putJson } from '@/core/server/requestClient'
import type { CaseFields, PractitionerCase } from './practitionerCase'

export const practiceCaseApi = {
  async listCases(filter: { category: string; keyword: string }): Promise<PractitionerCase[]> {
    const query = toQuery(filter)
    return (
      (await getJson<{ list?: PractitionerCase[] }>(`/practitioner/cases${query && '?'}${query}`)).list ?? []
    )
  },

  /** What is sent again under the same `requestId` is kept once. */
  createCase: (fields: CaseFields, requestId: string) =>
    postJson('/practitioner/cases', { ...fields, requestId }),

  updateCase: (id: string, fields: CaseFields) => putJson(path`/practitioner/cases/${id}`, fields),

  deleteCase: (id: string) => deleteJson(path`/practitioner/cases/${id}`).catch(acceptGone),
}
