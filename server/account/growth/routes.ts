import { findAccount, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody } from '@server/base/readBody'
import { Hono } from 'hono'
import { honoursOf, listAchievements, listTitles } from './honours'
import { describeStanding, levels } from './standing'

export const routes = new Hono()

routes.on('GET', ['/users/me/growth-profile', '/users/me/growth'], (c) => {
  const { id } = needUser(c)
  const worn = listTitles(id).find(({ equipped }) => equipped)
  return c.json(
    success({
      ...describeStanding(id),
      levels,
      achievements: listAchievements(id),
      equippedTitle: worn ? { code: worn.code, name: worn.name } : null,
    }),
  )
})

routes.get('/users/me/growth-profile/titles', (c) => c.json(success(listTitles(needUser(c).id))))

routes.post('/users/me/growth-profile/titles/equip', async (c) => {
  const { id } = needUser(c)
  const { code } = await readBody(c)
  const title = listTitles(id).find((one) => one.code === code)
  if (!title?.earned) throw new Refusal('尚未获得该称号')
  honoursOf(id).wornTitle = title.code
  return c.json(success())
})

routes.post('/users/me/growth-profile/titles/unequip', (c) => {
  honoursOf(needUser(c).id).wornTitle = ''
  return c.json(success())
})

/** For anybody who has the link, but only of what has been earned. */
routes.get('/growth-card/:uid', (c) => {
  const owner = findAccount(c.req.param('uid'))
  const type = c.req.query('type') === 'title' ? 'title' : 'achievement'
  const list = type === 'title' ? listTitles : listAchievements
  const honour = owner && list(owner.id).find(({ code }) => code === c.req.query('code'))
  if (!owner || !honour?.earned) throw new Refusal('成就卡不存在或已失效', 404, 404)
  const { name, desc, earnedAt } = honour
  const { id, nickname, avatar } = owner
  return c.json(success({ nickname, avatar, type, name, desc, earnedAt, ...describeStanding(id) }))
})
