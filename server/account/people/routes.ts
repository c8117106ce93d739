import { describePerson, needAccount, needUser, practitionerId, readerId } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { fellows } from '@server/base/fellows'
import { listCatalogue } from '@server/catalogue/catalogue'
import { countMarks, listMarksBy, listMarksOn, sowMarks, toPerson } from '@server/content/marks'
import { Hono } from 'hono'

sowMarks('follow', practitionerId, 'user', [readerId])
for (const { id } of fellows.slice(15, 19)) sowMarks('follow', id, 'user', [readerId])

/** What everybody may know of a person. */
export const routes = new Hono()

routes.get('/users/:id', (c) => c.json(success(describePerson(needAccount(c.req.param('id')).id))))

const followLists = {
  following: (id: string) => listMarksBy('follow', id).map(({ targetId }) => targetId),
  followers: (id: string) => listMarksOn('follow', toPerson(id)).map(({ userId }) => userId),
}

for (const [name, listIds] of Object.entries(followLists))
  routes.get(`/users/:id/${name}`, (c) => {
    const { id } = needUser(c)
    if (id !== c.req.param('id')) throw new Refusal('只能查看自己的关注与粉丝', 403, 403)
    const { items, total } = cutPage(c, listIds(id))
    return c.json(success({ [name]: items.map(describePerson), total }))
  })

routes.get('/users/:id/stats', (c) => {
  const { id } = needAccount(c.req.param('id'))
  return c.json(
    success({
      followers: countMarks('follow', toPerson(id)),
      following: listMarksBy('follow', id).length,
      courses: listCatalogue('course').filter(({ author }) => author?.id === id).length,
    }),
  )
})
