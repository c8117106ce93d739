import { daysAgo, keep } from '@server/base/records'
import type { Seat } from './shops'

interface AuditEntry {
  id: string
  shopId: string
  userId: string
  /** In words, such as "订单发货". */
  action: string
  target?: string
  createdAt: string
}

/** Who has done what in a shop's name, the newest first. */
export const auditLog = keep((): AuditEntry[] => [])

export function noteAudit({ shop, user }: Seat, action: string, target?: string): void {
  const entry = { shopId: shop.id, userId: user.id, action, target, createdAt: daysAgo(0) }
  auditLog.records.unshift({ id: crypto.randomUUID(), ...entry })
}
