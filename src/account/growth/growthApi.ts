import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getRecord, postJson } from '@/core/server/requestClient'
import { type HonourKind, toGrowthCard, toGrowthProfile, toTitle } from './growth'

const getGrowthProfile = async () => toGrowthProfile(await getRecord('/users/me/growth-profile'))

export const growthApi = {
  getGrowthProfile,
  /** The name of the title that the person wears; empty for none. */
  getEquippedTitle: async () => (await getGrowthProfile()).equippedTitle?.name ?? '',
  hasCheckedIn: async () =>
    (await getJson<{ todayChecked?: boolean } | null>('/users/me/checkin/status'))?.todayChecked === true,

  getTitles: async () => listIn(await getJson('/users/me/growth-profile/titles')).map(toTitle),
  equipTitle: (code: string) => postJson('/users/me/growth-profile/titles/equip', { code }),
  unequipTitle: () => postJson('/users/me/growth-profile/titles/unequip'),

  getCard: async (userId: string, code: string, kind: HonourKind) =>
    toGrowthCard(await getRecord(path`/growth-card/${userId}?code=${code}&type=${kind}`)),
}
