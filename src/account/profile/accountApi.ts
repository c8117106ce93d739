import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { deleteJson, getJson, getRecord, putForResult, putJson } from '@/core/server/requestClient'
import { type AccountRecord, type PreferredName, toAccountProfile, toNotifySetting } from './account'

export const fetchAccount = () => getRecord<AccountRecord>('/auth/me')

export const accountApi = {
  getPreferredName: () => getRecord<PreferredName>('/users/preferred-name'),
  setPreferredName: (name: string) => putForResult<PreferredName>('/users/preferred-name', { name }),
  clearPreferredName: () => deleteJson<PreferredName>('/users/preferred-name'),

  getProfile: async () => toAccountProfile(await fetchAccount()),
  updateProfile: (changes: AccountRecord) => putJson<AccountRecord>('/users/profile', changes),
  /** Empty when the server names nobody. */
  getMyUserId: async () => String((await fetchAccount()).id ?? ''),

  /** Without a scope, those of the account's own settings. */
  async getNotifySettings(scope?: string) {
    const query = scope ? path`?scope=${scope}` : ''
    return listIn(await getJson(`/users/notify-settings${query}`)).map(toNotifySetting)
  },
  updateNotifySetting: (key: string, value: boolean) =>
    putJson('/users/notify-settings', { key, value }).then(() => true),
}
