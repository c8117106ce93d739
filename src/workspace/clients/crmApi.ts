import { acceptGone } from '@/core/server/apiAnswer'
import { listIn } from '@/core/server/listIn'
import { path, toQuery } from '@/core/server/path'
import { deleteJson, getJson, postJson, putJson } from '@/core/server/requestClient'
import type {
  ClientFields,
  ClientSummary,
  CrmClient,
  CrmClientPage,
  CrmInsights,
  CrmReminder,
  CrmServeLog,
  CrmSuggestedClient,
} from './client'

interface ClientFilter {
  tier?: string
  keyword?: string
  page?: number
  pageSize?: number
}

/** What is sent again under the same `requestId` is kept once. */
export const crmApi = {
  listClients({ tier, keyword, page, pageSize }: ClientFilter = {}) {
    const query = toQuery({ tier, keyword, page: page || undefined, pageSize: pageSize || undefined })
    return getJson<CrmClientPage>(`/crm/clients${query && '?'}${query}`)
  },

  loadClientList: async (keyword: string) =>
    listIn(await crmApi.listClients({ keyword }), 'items', 'list') as ClientSummary[],

  getClient: (id: string) => getJson<CrmClient>(path`/crm/clients/${id}`),

  createClient: (fields: ClientFields, requestId: string) =>
    postJson('/crm/clients', { ...fields, requestId }),

  updateClient: (id: string, fields: ClientFields) => putJson(path`/crm/clients/${id}`, fields),

  /** With its services and reminders, for good. */
  deleteClient: (id: string) => deleteJson(path`/crm/clients/${id}`).catch(acceptGone),

  addServeLog: (id: string, entry: Pick<CrmServeLog, 'type' | 'amount' | 'summary'>, requestId: string) =>
    postJson(path`/crm/clients/${id}/serve-logs`, { ...entry, requestId }),

  reminders: (status = 'PENDING') => getJson<{ items: CrmReminder[] }>(path`/crm/reminders?status=${status}`),

  completeReminder: (id: string) => putJson(path`/crm/reminders/${id}/done`),

  draftReminder: (id: string) => postJson<{ aiDraft: string }>(path`/crm/reminders/${id}/draft`),

  insights: () => getJson<CrmInsights>('/crm/insights'),

  suggestedClients: () => getJson<{ items: CrmSuggestedClient[] }>('/crm/suggested-clients'),

  fromOrder: (orderId: string) => postJson('/crm/clients/from-order', { orderId }),
}
