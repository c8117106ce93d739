import { describePerson, needAccount } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { listCatalogue } from '@server/catalogue/catalogue'
import { countMarks, listMarksBy, toPerson } from '@server/content/marks'
import { Hono } from 'hono'

/** What everybody may know of a person. */
export const routes = new Hono()

routes.get('/users/:id', (c) => c.json(success(describePerson(needAccount(c.req.param('id')).id))))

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
