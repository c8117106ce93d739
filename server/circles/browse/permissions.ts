import { Refusal } from '@server/base/answers'
import { keep } from '@server/base/records'
import type { CircleRole } from '@/circles/browse/roles'
import { type Membership, needCircle } from './circles'
import { findMember } from './memberships'

/** The roles that an owner can trust with permissions, as the columns of the matrix. */
export const delegatedRoles = ['ADMIN', 'PARTNER', 'GUEST'] as const satisfies CircleRole[]

interface Row {
  group: string
  label: string
  /** Who holds it until the owner says otherwise. Without this it is the owner's alone, for good. */
  atFirst?: CircleRole[]
}

const rows = {
  'member.review': { group: '成员', label: '审核加入申请', atFirst: ['ADMIN'] },
  'member.invite': { group: '成员', label: '生成邀请码', atFirst: ['ADMIN', 'PARTNER'] },
  'member.discipline': { group: '成员', label: '警告与禁言', atFirst: ['ADMIN'] },
  'member.role': { group: '成员', label: '任免角色' },
  'member.remove': { group: '成员', label: '移出成员' },
  'content.moderate': { group: '内容', label: '管理帖子', atFirst: ['ADMIN'] },
  'announcement.publish': { group: '内容', label: '发布公告', atFirst: ['ADMIN', 'PARTNER'] },
  'knowledge.manage': { group: '内容', label: '维护知识库', atFirst: ['ADMIN', 'PARTNER'] },
  'dashboard.view': { group: '经营', label: '查看经营数据', atFirst: ['ADMIN', 'PARTNER'] },
  'rules.manage': { group: '经营', label: '修改圈规', atFirst: [] },
  'circle.settings': { group: '经营', label: '修改圈子信息', atFirst: [] },
  'funds.manage': { group: '经营', label: '处理收益与退款' },
} satisfies Record<string, Row>

export type Permission = keyof typeof rows
export const permissions: Record<Permission, Row> = rows

/** What owners have decided, by circle. */
export const grants = keep(() => new Map<string, Partial<Record<Permission, CircleRole[]>>>())

/** Besides the owner, who holds them all. */
export const listHolders = (circleId: string, permission: Permission): CircleRole[] =>
  grants.records.get(circleId)?.[permission] ?? permissions[permission].atFirst ?? []

export function hasPermission(circleId: string, userId: string | undefined, permission: Permission): boolean {
  const role = findMember(circleId, userId)?.role
  return role === 'OWNER' || listHolders(circleId, permission).some((holder) => holder === role)
}

/** How every call of a circle's back office begins. Pages know this refusal by its "无权". */
export function needPermission(
  circleId: string,
  userId: string | undefined,
  permission: Permission,
): Membership {
  const member = findMember(needCircle(circleId).id, userId)
  if (member && hasPermission(circleId, userId, permission)) return member
  throw new Refusal(`你在本圈无权${permissions[permission].label}`, 403, 403)
}
