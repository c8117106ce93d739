import { describePerson, needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { newestFirst } from '@server/base/records'
import { findEntry } from '@server/catalogue/catalogue'
import { comments, countCommentLikes, listReplies, type StoredComment } from '@server/content/comments'
import { hasBlocked } from '@server/content/marks'
import { Hono } from 'hono'
import { describeTarget, isListedWith } from './listedTarget'

const listWhere = (isWanted: (comment: StoredComment) => boolean) =>
  comments.records.filter(isListedWith('CLASSIC')).filter(isWanted).sort(newestFirst)

function describeListed(comment: StoredComment) {
  const { id, content, createdAt, targetType, targetId } = comment
  return { id, content, createdAt, targetType, targetId, target: describeTarget(comment) }
}

/** What a person has said, and what others have said about their things. */
export const routes = new Hono()

routes.get('/users/me/comments', (c) => {
  const { id } = needUser(c)
  const own = listWhere(({ userId }) => userId === id)
  const items = cutPage(c, own).items.map((comment) => {
    const replyCount = listReplies(comment.id).length
    return {
      ...describeListed(comment),
      likeCount: countCommentLikes(comment),
      replyCount,
      hasReply: replyCount > 0,
    }
  })
  return c.json(success({ items }))
})

routes.get('/users/me/received-comments', (c) => {
  const { id } = needUser(c)
  const received = listWhere(
    (comment) =>
      comment.userId !== id && findEntry(comment)?.author?.id === id && !hasBlocked(id, comment.userId),
  )
  const items = cutPage(c, received).items.map((comment) => {
    const reply = listReplies(comment.id).findLast(({ userId }) => userId === id)
    return {
      ...describeListed(comment),
      userId: comment.userId,
      user: describePerson(comment.userId),
      isReplied: Boolean(reply),
      myReply: reply ? { content: reply.content, createdAt: reply.createdAt } : null,
    }
  })
  return c.json(success({ items }))
})
