import { describePerson } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { notify, type Target } from '@server/base/notify'
import { daysAgo, keepShared, newestFirst } from '@server/base/records'
import { seededRandom } from '@server/base/seededRandom'
import { addCatalogueKind, isSameTarget, reachThing, toTarget } from '@server/catalogue/catalogue'
import { countMarks, hasBlocked, hasMark, isBlockedBetween } from './marks'

/** A comment on any kind of thing, or a reply to one. */
export interface StoredComment extends Target {
  id: string
  /** What it answers. */
  parentId?: string
  userId: string
  content: string
  createdAt: string
  /** From before this server has begun. */
  oldLikes: number
  isPinned: boolean
}

export const comments = keepShared<StoredComment>()

addCatalogueKind('comment', {
  name: '评论',
  records: () => comments.records,
  describe: ({ content, userId }) => ({ title: content.slice(0, 60), authorId: userId }),
  isPublic: () => false,
  admit: (comment, userId) => void reachThing(comment, userId),
  liesIn: ({ targetType, targetId }) => ({ targetType, targetId }),
})

export type TalkRow = [author: { id: string }, text: string, likes: number, ...answers: TalkRow[]]

const ageAt = (place: number) => 0.4 + place ** 2 * 0.6

/**
 * What people have said about a thing before the server started, the newest first. Once for each thing, which is
 * this many days old: most of it was said soon after.
 */
export function sowComments(target: Target, rows: TalkRow[], days: number, { pinFirst = false } = {}): void {
  comments.sow(() => {
    const grown: StoredComment[] = []
    function add([{ id: userId }, content, oldLikes, ...answers]: TalkRow, hours: number, parentId?: string) {
      const id = `${target.targetId}-${grown.length + 1}`
      const isPinned = pinFirst && !grown.length
      grown.push({
        ...target,
        id,
        parentId,
        userId,
        content,
        createdAt: daysAgo(hours / 24),
        oldLikes,
        isPinned,
      })
      answers.forEach((answer, index) => void add(answer, hours * 0.8 ** (index + 1), id))
    }
    const variety = 0.6 + seededRandom(target.targetId)(30) / 100
    const pace = (variety * days * 24) / ageAt(rows.length - 1)
    rows.forEach((row, index) => void add(row, ageAt(index) * pace))
    return grown
  })
}

/** The comments that begin a thread; none by whom the reader has blocked. */
const findThreads = (target: Target, readerId: string | undefined) =>
  comments.records.filter(
    (one) => isSameTarget(one, target) && !one.parentId && !hasBlocked(readerId, one.userId),
  )

/** As many as the list under the thing holds for this reader: replies belong to their comment. */
export const countComments = (target: Target, readerId: string | undefined) =>
  findThreads(target, readerId).length

/** The pinned and then the newest first. */
export function listComments(target: Target, readerId: string | undefined): StoredComment[] {
  reachThing(target, readerId)
  return findThreads(target, readerId).sort(
    (one, other) => Number(other.isPinned) - Number(one.isPinned) || newestFirst(one, other),
  )
}

export const listReplies = (id: string) => comments.records.filter(({ parentId }) => parentId === id)

export const countCommentLikes = ({ id, oldLikes }: StoredComment) =>
  oldLikes + countMarks('like', toTarget('comment', id))

/** With its replies, as this reader gets it. */
export function describeComment(comment: StoredComment, readerId?: string): Record<string, unknown> {
  const { oldLikes, ...shown } = comment
  const itself = toTarget('comment', comment.id)
  return {
    ...shown,
    user: describePerson(comment.userId),
    likeCount: countCommentLikes(comment),
    isLiked: hasMark('like', readerId, itself),
    replies: listReplies(comment.id)
      .filter(({ userId }) => !hasBlocked(readerId, userId))
      .map((reply) => describeComment(reply, readerId)),
  }
}

/** Every way to comment ends here. The author of the thing is told, and so is who is answered. */
export function addComment(
  userId: string,
  target: Target,
  content: string,
  parentId?: string,
): StoredComment {
  if (!content) throw new Refusal('写点什么再发送吧')
  if (content.length > 500) throw new Refusal('评论最多 500 字')
  const { author, kindName, page, takesComments, admitComment, isAttended } = reachThing(target, userId)
  if (!takesComments) throw new Refusal('作者已关闭评论', 403, 403)
  admitComment(userId)
  const parent = comments.records.find((one) => one.id === parentId && isSameTarget(one, target))
  if (parentId && !parent) throw new Refusal('这条评论已经删除')
  if ([author?.id, parent?.userId].some((id) => id && isBlockedBetween(userId, id)))
    throw new Refusal('由于屏蔽设置，暂时无法评论', 403, 403)

  const comment: StoredComment = {
    ...target,
    id: crypto.randomUUID(),
    parentId: parent?.id,
    userId,
    content,
    createdAt: daysAgo(0),
    oldLikes: 0,
    isPinned: false,
  }
  comments.records.push(comment)

  const { nickname } = describePerson(userId)
  const notice = { ...page, type: 'COMMENT' as const, content, fromUserId: userId }
  const isForAuthor = author && author.id === parent?.userId
  if (parent && !(isAttended && isForAuthor))
    notify(parent.userId, { ...notice, title: `${nickname}回复了你` })
  if (author && !isForAuthor && !isAttended)
    notify(author.id, { ...notice, title: `${nickname}评论了你的${kindName}` })
  return comment
}

/** Its replies go with it. The caller checks who may. */
export function removeComment(id: string): void {
  for (const reply of listReplies(id)) removeComment(reply.id)
  comments.remove((comment) => comment.id === id)
}
