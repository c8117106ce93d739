import { currentUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { findEntry, toTarget } from '@server/catalogue/catalogue'
import { setMark } from '@server/content/marks'
import { Hono } from 'hono'
import type { Article } from './articleRecord'
import { describeArticle, listArticles, reachArticle } from './articles'
import { readWholeArticle } from './articleText'

export const routes = new Hono()

routes.get('/articles', (c) => {
  const { circleId, tag } = c.req.query()
  const userId = currentUser(c)?.id
  const found = listArticles(userId).filter(
    (article) => (!circleId || article.circleId === circleId) && (!tag || article.tags.includes(tag)),
  )
  const { items, ...page } = cutPage(c, found)
  return c.json(success({ rows: items.map((article) => describeArticle(article, userId)), ...page }))
})

/** A tag in common counts for as much as the same circle. */
function listRelated(article: Article, userId: string | undefined) {
  const nearness = ({ tags, circleId }: Article) =>
    tags.filter((tag) => article.tags.includes(tag)).length + Number(circleId === article.circleId)
  return listArticles(userId)
    .filter(({ id }) => id !== article.id)
    .sort((one, other) => nearness(other) - nearness(one))
    .slice(0, 4)
}

routes.get('/articles/:id', async (c) => {
  const userId = currentUser(c)?.id
  const article = reachArticle(c.req.param('id'), userId)
  if (userId && article.isPublished) setMark('view', userId, toTarget('article', article.id))
  const recommends = article.recommends.map(({ recommendType, targetId }) => {
    const { title, cover } = findEntry(toTarget(recommendType, targetId)) ?? {}
    return { id: `${article.id}-${targetId}`, recommendType, targetId, title, cover }
  })
  return c.json(
    success({
      ...describeArticle(article, userId),
      content: await readWholeArticle(article),
      recommends,
      related: listRelated(article, userId).map((one) => describeArticle(one, userId)),
    }),
  )
})

/** The tags that this person finds something under, the most used first. */
function listTags(userId: string | undefined) {
  const used = listArticles(userId).flatMap(({ tags }) => tags)
  return [...new Set(used)]
    .map((name) => ({ id: name, name, postCount: used.filter((tag) => tag === name).length }))
    .sort((one, other) => other.postCount - one.postCount)
}

routes.get('/tags/hot', (c) =>
  c.json(success(cutPage(c, listTags(currentUser(c)?.id), c.req.query('limit')).items)),
)

routes.get('/tags/:tag/posts', (c) => {
  const userId = currentUser(c)?.id
  const tagged = listArticles(userId).filter(({ tags }) => tags.includes(c.req.param('tag')))
  const { items, ...pagination } = cutPage(c, tagged)
  const contents = items
    .map((article) => describeArticle(article, userId))
    .map((one) => ({ ...one, type: 'ARTICLE', author: one.user.nickname }))
  return c.json({ ...success(contents), pagination })
})
