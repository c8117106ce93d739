import { describePerson, memberId, needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { fellows } from '@server/base/fellows'
import { listMarksBy, removeMark, setMark, sowMarks, toPerson } from '@server/content/marks'
import { Hono } from 'hono'

sowMarks(
  'block',
  memberId,
  'user',
  fellows.slice(-2).map(({ id }) => id),
)

export const routes = new Hono()

routes.get('/users/blacklist/list', (c) => {
  const items = listMarksBy('block', needUser(c).id).map(({ id, targetId, createdAt }) => ({
    id,
    blockedUserId: targetId,
    blockedUser: describePerson(targetId),
    createdAt,
  }))
  return c.json(success({ items, total: items.length }))
})

routes.post('/users/:id/block', (c) => {
  setMark('block', needUser(c).id, toPerson(c.req.param('id')))
  return c.json(success())
})

routes.delete('/users/:id/block', (c) => {
  removeMark('block', needUser(c).id, toPerson(c.req.param('id')))
  return c.json(success())
})
