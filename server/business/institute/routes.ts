import { hasRole, needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { Hono } from 'hono'

export const routes = new Hono()

routes.get('/institute/my', (c) => {
  const user = needUser(c)
  return c.json(success(hasRole(user, 'INSTITUTE_MEMBER') ? { userId: user.id, status: 'ACTIVE' } : null))
})
