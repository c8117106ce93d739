import { needUser } from '@server/base/accounts'
import { needPermission, type Permission } from '@server/circles/browse/permissions'
import type { Context } from 'hono'

/** The caller's membership in the circle that the path or the query names, when it has this permission. */
export const needOfficer = (c: Context, permission: Permission) =>
  needPermission(c.req.param('id') ?? c.req.query('circleId') ?? '', needUser(c).id, permission)
