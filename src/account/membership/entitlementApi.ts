import { listIn } from '@/core/server/listIn'
import { getJson } from '@/core/server/requestClient'
import { describeEntitlement, type Entitlement, type EntitlementStatus } from '@/payments/entitlement'
import { toMembershipValidities } from './membership'
import { fetchMemberStatus, fetchPlans } from './membershipApi'

export type ServerEntitlement = Entitlement &
  Partial<Record<'id' | 'resourceType' | 'resourceId' | 'scope', string>>

export type EntitlementRow = EntitlementStatus & { key: string }

function toRow(one: ServerEntitlement): EntitlementRow {
  const key = one.id ?? [one.entitlementKey, one.resourceType, one.resourceId, one.scope].join(':')
  return { key, ...describeEntitlement(one) }
}

export const entitlementApi = {
  async getMemberships() {
    const [status, plans] = await Promise.all([fetchMemberStatus(), fetchPlans().catch(() => [])])
    return toMembershipValidities(status, plans)
  },

  /** All but the membership; what can be used comes first. */
  async getEntitlements(): Promise<EntitlementRow[]> {
    const all = listIn(await getJson('/entitlements/me'), 'items') as ServerEntitlement[]
    return all
      .filter(({ entitlementKey }) => entitlementKey !== 'membership.school')
      .map(toRow)
      .sort((one, other) => Number(other.available) - Number(one.available))
  },
}
