import { merchantId, physicianId } from '@server/base/accounts'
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
export const auditLog = keep(() =>
  (
    [
      [physicianId, '登记到货验收', '净皮宣纸 · 四尺', 3.2],
      [merchantId, '确认采购单', '泾县小岭曹氏纸坊', 9.1],
      [physicianId, '登记到货验收', '宣城紫毫小楷笔', 33.4],
      [merchantId, '添加操作员', '叶半夏', 96],
    ] as const
  ).map(
    ([userId, action, target, days], index): AuditEntry => ({
      id: `audit-${index}`,
      shopId: merchantId,
      userId,
      action,
      target,
      createdAt: daysAgo(days),
    }),
  ),
)

export function noteAudit({ shop, user }: Seat, action: string, target?: string): void {
  const entry = { shopId: shop.id, userId: user.id, action, target, createdAt: daysAgo(0) }
  auditLog.records.unshift({ id: crypto.randomUUID(), ...entry })
}
