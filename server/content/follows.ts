import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { readBody, readText } from '@server/base/readBody'
import { Hono } from 'hono'
import { isFollowing, removeMark, setMark, toggleMark, toPerson } from './marks'

/** Some pages turn the following over, others set it or take it away: it is one record. */
export const routes = new Hono()

const tell = (isOn: boolean) => success({ followed: isOn, following: isOn, isFollowing: isOn })

routes.post('/interaction/follow', async (c) => {
  const { id } = needUser(c)
  const { followedUserId } = await readBody(c)
  return c.json(tell(toggleMark('follow', id, toPerson(readText(followedUserId)))))
})

routes.get('/users/:id/is-following', (c) => c.json(tell(isFollowing(needUser(c).id, c.req.param('id')))))

routes.post('/users/:id/follow', (c) => {
  setMark('follow', needUser(c).id, toPerson(c.req.param('id')))
  return c.json(tell(true))
})

routes.delete('/users/:id/follow', (c) => {
  removeMark('follow', needUser(c).id, toPerson(c.req.param('id')))
  return c.json(tell(false))
})
