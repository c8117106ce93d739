import { getJson } from '@/core/requestClient'
import { type AccountRecord, normalizeProfile } from './profile'

export const profileApi = {
  getProfileCore: async () => normalizeProfile(await getJson<AccountRecord | null>('/auth/me')),
}
