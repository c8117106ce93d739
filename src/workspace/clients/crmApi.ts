import { acceptGone } from '@/core/server/apiAnswer'
import { listIn } from '@/core/server/listIn'
import { path, toQuery } from '@/core/server/path'
import { deleteJson, getJson, getRecord, postForResult, postJson, putJson } from '@/core/server/requestClient'
import {
  type ClientFields,
  type CrmClient,
  type CrmReminder,
  type CrmServeLog,
  toClientPage,
  toInsights,
  toSuggestedClient,
} from './client'

interface ClientFilter {
  tier?: string
  keyword?: string
  page?: number
  pageSize?: number
}

/** What is sent again under the same `requestId` is kept once. */
export const crmApi = {
  async listClients({ tier, keyword, page, pageSize }: ClientFilter = {}) {
    const query = toQuery({ tier, keyword, page: page || undefined, pageSize: pageSize || undefined })
    const answer = await getJson(`/crm/clients${query && '?'}${query}`)
    return toClientPage(Array.isArray(answer) ? { items: answer } : answer)
  },

  loadClientList: async (keyword: string) => (await crmApi.listClients({ keyword })).items,

  getClient: (id: string) => getRecord<CrmClient>(path`/crm/clients/${id}`),

  createClient: (fields: ClientFields, requestId: string) =>
    postJson('/crm/clients', { ...fields, requestId }),

  updateClient: (id: string, fields: ClientFields) => putJson(path`/crm/clients/${id}`, fields),

  /** With its services and reminders, for good. */
  deleteClient: (id: string) => deleteJson(path`/crm/clients/${id}`).catch(acceptGone),

  addServeLog: (id: string, entry: Pick<CrmServeLog, 'type' | 'amount' | 'summary'>, requestId: string) =>
    postJson(path`/crm/clients/${id}/serve-logs`, { ...entry, requestId }),

  reminders: async (status = 'PENDING') => ({
    items: listIn(await getJson(path`/crm/reminders?status=${status}`), 'items') as CrmReminder[],
  }),

  completeReminder: (id: string) => putJson(path`/crm/reminders/${id}/done`),

  draftReminder: (id: string) => postForResult<{ aiDraft: string }>(path`/crm/reminders/${id}/draft`),

  insights: async () => toInsights(await getRecord('/crm/insights')),

  suggestedClients: async () => ({
    items: listIn(await getJson('/crm/suggested-clients'), 'items').map(toSuggestedClient),
  }),

  fromOrder: (orderId: string) => postJson('/crm/clients/from-order', { orderId }),
}
