/** Free, paid once, or paid by the year. */
export type CircleType = 'FREE' | 'PAID' | 'YEARLY'

/** From the highest to the lowest. */
export const circleRoles = ['OWNER', 'PARTNER', 'ADMIN', 'GUEST', 'MEMBER'] as const
export type CircleRole = (typeof circleRoles)[number]

/** Pin, remove and review. */
export const managerRoles: readonly CircleRole[] = ['OWNER', 'ADMIN']
/** Publish articles, films, courses and live rooms. */
export const publisherRoles: readonly CircleRole[] = ['OWNER', 'PARTNER', 'ADMIN']
/** May be paid for answers. */
export const expertRoles: readonly CircleRole[] = ['OWNER', 'PARTNER', 'GUEST']

/** As the server sends it: in any letter case, or not at all. */
type SentRole = string | null | undefined

const isOneOf = (roles: readonly string[]) => (role: SentRole) => roles.includes(role?.toUpperCase() ?? '')

export const isOwnerRole = isOneOf(['OWNER'])
export const isManagerRole = isOneOf(managerRoles)
export const isPublisherRole = isOneOf(publisherRoles)
export const isExpertRole = isOneOf(expertRoles)

export type RoleKey = 'owner' | 'admin' | 'member'

/** Among one's own circles, a partner counts as an admin. */
export function toCircleRoleKey(role: SentRole): RoleKey {
  if (isOwnerRole(role)) return 'owner'
  return isPublisherRole(role) ? 'admin' : 'member'
}

/** In a list of members, a partner is a member like the others. */
export function toMemberRoleKey(role: SentRole): RoleKey {
  if (isOwnerRole(role)) return 'owner'
  return isManagerRole(role) ? 'admin' : 'member'
}

export const roleLooks: Record<RoleKey, { label: string; icon: string; tone?: string }> = {
  owner: { label: '圈主', icon: 'crown', tone: 'gold' },
  admin: { label: '管理员', icon: 'shield', tone: 'success' },
  member: { label: '成员', icon: 'user' },
}
