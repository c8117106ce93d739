import { Refusal, success } from '@server/base/answers'
import { readBody } from '@server/base/readBody'
import {
  delegatedRoles,
  grants,
  listHolders,
  type Permission,
  permissions,
} from '@server/circles/browse/permissions'
import { Hono } from 'hono'
import type { PermissionMatrix } from '@/circles/manage/permissionMatrix'
import { needOfficer } from './access'

const keys = Object.keys(permissions) as Permission[]
const isLocked = (key: Permission) => !permissions[key].atFirst

const describeMatrix = (circleId: string): PermissionMatrix => ({
  roles: [...delegatedRoles],
  permissions: keys.map((key) => ({
    key,
    label: permissions[key].label,
    group: permissions[key].group,
    locked: isLocked(key),
    values: Object.fromEntries(
      delegatedRoles.map((role) => [role, listHolders(circleId, key).includes(role)]),
    ),
  })),
})

export const routes = new Hono()

routes.get('/circle-governance/:id/permission-matrix', (c) =>
  c.json(success(describeMatrix(needOfficer(c, 'member.role').circleId))),
)

routes.put('/circle-governance/:id/permission-matrix', async (c) => {
  const { circleId } = needOfficer(c, 'member.role')
  const sent = Object((await readBody(c)).permissions)
  // A cell that is not sent stays as it is.
  const holdersOf = (key: Permission) =>
    delegatedRoles.filter((role) => (sent[role]?.[key] ?? listHolders(circleId, key).includes(role)) === true)
  const seized = keys.find((key) => isLocked(key) && holdersOf(key).length)
  if (seized) throw new Refusal(`「${permissions[seized].label}」仅圈主可操作，不可授予`)
  grants.records.set(circleId, Object.fromEntries(keys.map((key) => [key, holdersOf(key)])))
  return c.json(success(describeMatrix(circleId)))
})
