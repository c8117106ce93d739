import { describePerson, findAccount } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { listCatalogue } from '@server/catalogue/catalogue'
import { countMarks, listMarksBy, toPerson } from '@server/content/marks'
import { type Context, Hono } from 'hono'

function readPersonId(c: Context): string {
  const account = findAccount(c.req.param('id') ?? '')
  if (!account) throw new Refusal('用户不存在', 404, 404)
  return account.id
}

/** What everybody may know of a person. */
export const routes = new Hono()

routes.get('/users/:id', (c) => c.json(success(describePerson(readPersonId(c)))))

routes.get('/users/:id/stats', (c) => {
  const id = readPersonId(c)
  return c.json(
    success({
      followers: countMarks('follow', toPerson(id)),
      following: listMarksBy('follow', id).length,
      courses: listCatalogue('course').filter(({ author }) => author?.id === id).length,
    }),
  )
})
