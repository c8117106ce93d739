import { path } from '@/core/server/path'
import { getJson, postJson } from '@/core/server/requestClient'
import type { GrowthCardView, GrowthProfile, GrowthTitle, HonourKind } from './growth'

async function getGrowthProfile(): Promise<GrowthProfile> {
  const profile = await getJson<GrowthProfile>('/users/me/growth-profile')
  return { ...profile, equippedTitle: profile?.equippedTitle ?? null }
}

export const growthApi = {
  getGrowthProfile,
  /** The name of the title that the person wears; empty for none. */
  getEquippedTitle: async () => (await getGrowthProfile()).equippedTitle?.name ?? '',
  hasCheckedIn: async () =>
    (await getJson<{ todayChecked: boolean }>('/users/me/checkin/status')).todayChecked,

  getTitles: () => getJson<GrowthTitle[]>('/users/me/growth-profile/titles'),
  equipTitle: (code: string) => postJson('/users/me/growth-profile/titles/equip', { code }),
  unequipTitle: () => postJson('/users/me/growth-profile/titles/unequip'),

  getCard: (userId: string, code: string, kind: HonourKind) =>
    getJson<GrowthCardView>(path`/growth-card/${userId}?code=${code}&type=${kind}`),
}
