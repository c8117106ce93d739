import { needUser, readerId } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { daysAgo } from '@server/base/records'
import { listMarksBy, type Mark, type MarkKind, marks, sowMarks } from '@server/content/marks'
import { type Context, Hono } from 'hono'
import { describeTarget, isListedWith } from './listedTarget'

sowMarks('like', readerId, 'article', ['2006', '2008'])
sowMarks('like', readerId, 'post', ['7028', '7026'])
sowMarks('like', readerId, 'video', ['3012'])
sowMarks('collect', readerId, 'article', ['2008'])
sowMarks('collect', readerId, 'video', ['3012'])
sowMarks('view', readerId, 'article', ['2006', '2008'])
sowMarks('view', readerId, 'course', ['1003', '1005'])
sowMarks('view', readerId, 'product', ['5004'])
sowMarks('view', readerId, 'post', ['7028'])

const historyDays = 30

/** What a person has liked, collected and seen. */
export const routes = new Hono()

function answerMarks(c: Context, kind: MarkKind, isListed: (mark: Mark) => boolean) {
  const page = cutPage(c, listMarksBy(kind, needUser(c).id).filter(isListed))
  const items = page.items.map((mark) => ({ ...mark, target: describeTarget(mark) }))
  return c.json(success({ ...page, items }))
}

routes.get('/users/me/likes', (c) => answerMarks(c, 'like', isListedWith('COMMENT')))

/** Books have a list of their own, in the library. */
routes.get('/interaction/collect', (c) =>
  answerMarks(c, 'collect', ({ targetType }) => targetType !== 'CLASSIC'),
)

routes.get('/users/history', (c) => {
  const since = daysAgo(historyDays)
  const seen = listMarksBy('view', needUser(c).id).flatMap((mark) => {
    const target = mark.createdAt > since && describeTarget(mark)
    return target ? { ...mark, title: target.title, cover: target.cover } : []
  })
  return c.json(success(cutPage(c, seen)))
})

routes.delete('/users/me/history', (c) => {
  const { id } = needUser(c)
  marks.remove(({ kind, userId }) => kind === 'view' && userId === id)
  return c.json(success())
})
