import { getJson } from '@/core/server/requestClient'
import { type AccountRecord, normalizeProfile } from './profile'

export const profileApi = {
  getProfileCore: async () => normalizeProfile(await getJson<AccountRecord | null>('/auth/me')),
}
