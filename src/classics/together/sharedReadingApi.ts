import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { deleteJson, getJson, getRecord, postForResult, postJson } from '@/core/server/requestClient'
import { type GroupSettings, type SharedReadingCreated, toGroup, toGroupSummary, toInvite } from './group'

export const sharedReadingApi = {
  create: (settings: GroupSettings) =>
    postForResult<SharedReadingCreated>('/shared-reading/groups', settings),
  detail: async (id: string) => toGroup(await getRecord(path`/shared-reading/groups/${id}`)),
  inviteInfo: async (token: string) => toInvite(await getRecord(path`/shared-reading/invite/${token}`)),
  join: (token: string) => postForResult<{ groupId: string }>('/shared-reading/join', { token }),
  start: (id: string) => postJson(path`/shared-reading/groups/${id}/start`),
  mine: async () => listIn(await getJson('/shared-reading/mine'), 'items').map(toGroupSummary),
  leave: (id: string) => deleteJson(path`/shared-reading/groups/${id}/leave`),
}
