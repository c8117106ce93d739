import { Refusal } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep, newestFirst } from '@server/base/records'
import { addCatalogueKind, toTarget } from '@server/catalogue/catalogue'
import { findCircle } from '@server/circles/browse/circles'
import { describeMember } from '@server/circles/browse/describeCircle'
import { findMember, listMembers } from '@server/circles/browse/memberships'
import { countComments } from '@server/content/comments'
import { countMarks } from '@server/content/marks'
import { readingMinutes } from '@/circles/posts/article'
import type { Article } from './articleRecord'
import { listParagraphs, listPictures } from './articleText'
import { firstArticles } from './firstArticles'

export const articles = keep(firstArticles)

const isPublic = ({ isPublished, visibility, isApproved }: Article) =>
  isPublished && visibility === 'PLATFORM' && isApproved

const mayRead = (article: Article, userId: string | undefined) =>
  isPublic(article) ||
  article.authorId === userId ||
  (article.isPublished && Boolean(findMember(article.circleId, userId)))

/** Somebody else's draft is not even there. */
export function reachArticle(id: string, userId: string | undefined): Article {
  const article = articles.records.find((one) => one.id === id)
  if (article && mayRead(article, userId)) return article
  if (article?.isPublished) throw new Refusal('这篇文章仅圈内成员可读', 403, 403)
  throw new Refusal('文章不存在或已删除', 404, 404)
}

/** What is published and open to this person, the newest first. */
export const listArticles = (userId: string | undefined) =>
  articles.records.filter((article) => article.isPublished && mayRead(article, userId)).sort(newestFirst)

const countViews = ({ id, oldViews }: Article) => oldViews + countMarks('view', toTarget('article', id))

/** As lists show it: without its text. */
export function describeArticle(article: Article, readerId: string | undefined) {
  const { content, rest, recommends, oldViews, authorId, isPublished, isApproved, ...shown } = article
  const itself = toTarget('article', article.id)
  const circle = findCircle(article.circleId)
  return {
    ...shown,
    status: isPublished ? 'PUBLISHED' : 'DRAFT',
    userId: authorId,
    user: describeMember(article.circleId, authorId),
    circle: circle && {
      id: circle.id,
      name: circle.name,
      cover: circle.cover,
      memberCount: listMembers(circle.id).length,
    },
    images: listPictures(article),
    viewCount: countViews(article),
    likeCount: Math.round(oldViews / 11) + countMarks('like', itself),
    collectCount: Math.round(oldViews / 34) + countMarks('collect', itself),
    commentCount: countComments(itself, readerId),
  }
}

addCatalogueKind('article', {
  name: '文章',
  records: () => articles.records,
  describe: (article) => ({
    title: article.title,
    subtitle: article.excerpt,
    cover: article.cover,
    authorId: article.authorId,
    payload: { readMinutes: article.rest?.minutes ?? readingMinutes(article.content) },
    reason: article.isPushHome ? '编辑精选' : article.tags[0],
    heat: countViews(article),
  }),
  isPublic,
  admit: ({ id }, userId) => void reachArticle(id, userId),
  readText: ({ content, tags }) => [...listParagraphs(content), ...tags],
})

addPersonalData('posts', 'articles', ownRecords(articles))
