import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { readBody, readText, readTexts } from '@server/base/readBody'
import { daysAgo } from '@server/base/records'
import { findEntry, toTarget } from '@server/catalogue/catalogue'
import { needRole } from '@server/circles/browse/memberships'
import { waitForAudit } from '@server/content/audits'
import { type Context, Hono } from 'hono'
import { publisherRoles } from '@/circles/browse/roles'
import { readLayout, readScope } from '@/circles/posts/article'
import { quoteTitle } from '@/core/format'
import { type Article, makeArticle } from './articleRecord'
import { articles, describeArticle } from './articles'
import { needAtMost } from './readFields'
import { findSentAgain } from './sentAgain'

export const routes = new Hono()

const readWritten = (body: Record<string, unknown>) => ({
  title: needAtMost(readText(body.title), 100, '标题', '字'),
  excerpt: needAtMost(readText(body.excerpt), 140, '导语', '字'),
  content: needAtMost(readText(body.content), 100_000, '正文', '字'),
  cover: readText(body.cover),
  layout: readLayout(body.layout),
  visibility: readScope(body.visibility),
  tags: needAtMost([...new Set(readTexts(body.tags))], 3, '标签', '个'),
  isPushHome: body.isPushHome === true,
})
const writtenFields = Object.keys(readWritten({})) as (keyof Article)[]

/** Not yet among the articles, unless the same has just been sent: a draft may have been published already. */
async function readNewArticle(c: Context, { isPublished }: { isPublished: boolean }): Promise<Article> {
  const body = await readBody(c)
  const circleId = c.req.param('circleId') ?? readText(body.circleId)
  const { userId } = needRole(circleId, needUser(c).id, publisherRoles)
  const article = makeArticle({ ...readWritten(body), circleId, authorId: userId })
  const alike = articles.records.filter((one) => one.isPublished || !isPublished)
  return findSentAgain(alike, article, writtenFields) ?? article
}

function store(article: Article) {
  if (!articles.records.includes(article)) articles.records.unshift(article)
  return success(describeArticle(article, article.authorId))
}

function needOwn(c: Context): Article {
  const user = needUser(c)
  const article = articles.records.find(
    ({ id, authorId }) => id === c.req.param('id') && authorId === user.id,
  )
  if (!article) throw new Refusal('草稿不存在或已删除', 404, 404)
  return article
}

/** Its circle reads it at once; everybody else, if it is meant for them, after the review. */
function publish(article: Article): void {
  if (article.isPublished) return
  if (!article.title) throw new Refusal('请输入文章标题')
  if (!article.content) throw new Refusal('请输入文章内容')
  if (!article.cover) throw new Refusal('请上传文章封面')
  Object.assign(article, { isPublished: true, createdAt: daysAgo(0) })
  if (article.visibility !== 'PLATFORM') return
  waitForAudit({
    ...toTarget('article', article.id),
    id: `article-${article.id}`,
    title: `文章${quoteTitle(article.title)}`,
    userId: article.authorId,
    approve: () => (article.isApproved = true),
    refuse: () => (article.visibility = 'CIRCLE_ONLY'),
  })
}

routes.post('/articles/circles/:circleId', async (c) => {
  const article = await readNewArticle(c, { isPublished: true })
  publish(article)
  return c.json(store(article))
})

routes.post('/articles/drafts', async (c) => c.json(store(await readNewArticle(c, { isPublished: false }))))

routes.get('/articles/drafts', (c) => {
  const { id } = needUser(c)
  const own = articles.records
    .filter(({ authorId, isPublished }) => authorId === id && !isPublished)
    .sort((one, other) => other.updatedAt.localeCompare(one.updatedAt))
  const { items, ...page } = cutPage(c, own)
  return c.json(
    success({ rows: items.map((article) => describeArticle(article, article.authorId)), ...page }),
  )
})

routes.put('/articles/drafts/:id', async (c) => {
  const article = needOwn(c)
  const changed = { ...article, ...readWritten(await readBody(c)) }
  if (!article.isPublished) Object.assign(article, changed, { updatedAt: daysAgo(0) })
  else if (!findSentAgain([article], changed, writtenFields))
    throw new Refusal('这篇草稿已经发布，不能再修改')
  return c.json(store(article))
})

routes.post('/articles/drafts/:id/publish', (c) => {
  const article = needOwn(c)
  needRole(article.circleId, article.authorId, publisherRoles)
  publish(article)
  return c.json(store(article))
})

routes.delete('/articles/drafts/:id', (c) => {
  const article = needOwn(c)
  if (article.isPublished) throw new Refusal('这篇草稿已经发布')
  articles.records = articles.records.filter((one) => one !== article)
  return c.json(success())
})

routes.post('/articles/:id/recommends', async (c) => {
  const { recommends } = needOwn(c)
  const body = await readBody(c)
  const added = { recommendType: readText(body.recommendType), targetId: readText(body.targetId) }
  if (!findEntry(toTarget(added.recommendType, added.targetId)))
    throw new Refusal('推荐的内容不存在或已下架', 404, 404)
  if (!recommends.some(({ targetId }) => targetId === added.targetId))
    recommends.splice(Number(body.sortOrder ?? recommends.length), 0, added)
  return c.json(success(added))
})
