import { path } from '@/core/server/path'
import { deleteJson, getJson, putJson } from '@/core/server/requestClient'
import { type AccountRecord, type NotifySetting, type PreferredName, toAccountProfile } from './account'

export const fetchAccount = async () => (await getJson<AccountRecord | null>('/auth/me')) ?? {}

export const accountApi = {
  getPreferredName: () => getJson<PreferredName>('/users/preferred-name'),
  setPreferredName: (name: string) => putJson<PreferredName>('/users/preferred-name', { name }),
  clearPreferredName: () => deleteJson<PreferredName>('/users/preferred-name'),

  getProfile: async () => toAccountProfile(await fetchAccount()),
  updateProfile: (changes: AccountRecord) => putJson<AccountRecord>('/users/profile', changes),
  /** Empty when the server names nobody. */
  getMyUserId: async () => String((await fetchAccount()).id ?? ''),

  /** Without a scope, those of the account's own settings. */
  getNotifySettings: (scope?: string) =>
    getJson<NotifySetting[]>(scope ? path`/users/notify-settings?scope=${scope}` : '/users/notify-settings'),
  updateNotifySetting: (key: string, value: boolean) =>
    putJson('/users/notify-settings', { key, value }).then(() => true),
}
