import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { deleteJson, getJson, getRecord, postJson, putForResult, putJson } from '@/core/server/requestClient'
import { type Sent, toList, toNumber } from '@/core/server/sent'
import { type GovernanceSettings, type TemplateOutcome, toGovernanceConfig } from './governance'
import {
  type GovernanceLogEntry,
  type SanctionRecord,
  toSanctionRecord,
  type ViolationRecord,
} from './sanction'

async function readPage<Item>(address: string) {
  const answer = await getJson<Sent<{ items: Item[]; total: number }> | null>(address)
  return { data: toList(answer?.items), total: toNumber(answer?.total) }
}

/** The rules themselves are read by `circleApi.fetchCircleRules`, as joining needs them too. */
export const governanceApi = {
  fetchGovernanceConfig: async (id: string) =>
    toGovernanceConfig(await getRecord(path`/circle-governance/${id}/config`)),

  saveSettings: async (id: string, settings: GovernanceSettings) =>
    toGovernanceConfig(await putForResult(path`/circle-governance/${id}/config`, settings)),

  applyTemplate: async (id: string) =>
    (await postJson<TemplateOutcome | null>(path`/circle-governance/${id}/rules/apply-template`)) ?? {},

  addRule: (id: string, text: string) => postJson(path`/circle-governance/${id}/rules`, { text }),
  editRule: (id: string, ruleId: string, text: string) =>
    putJson(path`/circle-governance/${id}/rules/${ruleId}`, { text }),
  reorderRules: (id: string, ruleIds: string[]) =>
    putJson(path`/circle-governance/${id}/rules/reorder`, { ruleIds }),
  deleteRule: (id: string, ruleId: string) => deleteJson(path`/circle-governance/${id}/rules/${ruleId}`),

  fetchViolations: (id: string) =>
    readPage<ViolationRecord>(path`/circle-governance/${id}/violations?page=1&pageSize=50`),

  fetchLog: (id: string, page: number) =>
    readPage<GovernanceLogEntry>(path`/circle-governance/${id}/log?page=${page}&pageSize=20`),

  async fetchMySanctions(circleId?: string) {
    const query = circleId ? path`?circleId=${circleId}` : ''
    return listIn<SanctionRecord>(await getJson(`/circle-governance/my-sanctions${query}`)).map(
      toSanctionRecord,
    )
  },

  /** Resolves within how many hours the platform will answer. */
  async appeal(sanctionId: string, content: string) {
    const answer = await postJson<Sent<{ replyHours: number }> | null>(
      path`/circle-governance/violations/${sanctionId}/appeal`,
      { content },
    )
    return answer?.replyHours ?? 48
  },
}
