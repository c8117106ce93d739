import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { deleteJson, getJson, postJson } from '@/core/server/requestClient'
import { type ServerBlock, toBlockedUser } from './blockedUser'

export const blockApi = {
  getBlacklist: async () =>
    listIn<ServerBlock>(await getJson('/users/blacklist/list'), 'items').map(toBlockedUser),
  blockUser: (userId: string) => postJson(path`/users/${userId}/block`, {}).then(() => true),
  unblockUser: (userId: string) => deleteJson(path`/users/${userId}/block`).then(() => true),
}
