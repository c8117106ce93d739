import { listOf } from '@/classics/records/library'
import { path } from '@/core/server/path'
import { deleteJson, getJson, postJson } from '@/core/server/requestClient'
import type {
  GroupSettings,
  SharedReadingCreated,
  SharedReadingGroup,
  SharedReadingInvite,
  SharedReadingSummary,
} from './group'

export const sharedReadingApi = {
  create: (settings: GroupSettings) => postJson<SharedReadingCreated>('/shared-reading/groups', settings),
  detail: (id: string) => getJson<SharedReadingGroup>(path`/shared-reading/groups/${id}`),
  inviteInfo: (token: string) => getJson<SharedReadingInvite>(path`/shared-reading/invite/${token}`),
  join: (token: string) => postJson<{ groupId: string }>('/shared-reading/join', { token }),
  start: (id: string) => postJson(path`/shared-reading/groups/${id}/start`),
  mine: async () => listOf<SharedReadingSummary>(await getJson('/shared-reading/mine'), 'items'),
  leave: (id: string) => deleteJson(path`/shared-reading/groups/${id}/leave`),
}
