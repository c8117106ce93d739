import { Refusal } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep, newestFirst } from '@server/base/records'
import { addCatalogueKind, toTarget } from '@server/catalogue/catalogue'
import { countPostsFrom, findCircle } from '@server/circles/browse/circles'
import { describeMember } from '@server/circles/browse/describeCircle'
import { findMember, needMember } from '@server/circles/browse/memberships'
import { isReportedEnough } from '@server/circles/governance/postRules'
import { needVoice } from '@server/circles/governance/sanctions'
import { countComments } from '@server/content/comments'
import { countMarks, hasBlocked, hasMark } from '@server/content/marks'
import { firstPosts } from './firstPosts'
import { holdPost } from './heldPosts'
import type { Post } from './postRecord'

export const posts = keep(firstPosts)

/** What is said in a circle that anybody may walk into is no secret. */
export function isPublic({ circleId, isSample }: Post): boolean {
  const circle = findCircle(circleId)
  return Boolean(
    circle && !circle.isPrivate && (isSample || (circle.type === 'FREE' && !circle.needApproval)),
  )
}

export function needPost(id: string, circleId?: string): Post {
  const post = posts.records.find((one) => one.id === id && (!circleId || one.circleId === circleId))
  if (!post) throw new Refusal('帖子不存在或已删除', 404, 404)
  return post
}

export function admit(post: Post, userId: string | undefined): void {
  if (!isPublic(post) && post.authorId !== userId) needMember(post.circleId, userId)
}

/** What this person may read in a circle: what is pinned, then the newest. */
export function listPosts(circleId: string, userId: string | undefined): Post[] {
  const isMember = Boolean(findMember(circleId, userId))
  return posts.records
    .filter(
      (post) =>
        post.circleId === circleId && (isMember || isPublic(post)) && !hasBlocked(userId, post.authorId),
    )
    .sort((one, other) => Number(other.isTop) - Number(one.isTop) || newestFirst(one, other))
}

export const countLikes = ({ id, oldLikes }: Post) => oldLikes + countMarks('like', toTarget('post', id))

/** Its words, without the marks of its markup. */
export const readPlainText = ({ content }: Post) =>
  content
    .replace(/^(## |> |- |-{3,}$)|\*\*/gm, '')
    .replace(/\s*\n\s*/g, ' ')
    .trim()

export const namePost = (post: Post) => post.title || [...readPlainText(post)].slice(0, 20).join('')

export function describePost(post: Post, readerId: string | undefined) {
  const { authorId, oldLikes, isSample, ...shown } = post
  const itself = toTarget('post', post.id)
  const user = describeMember(post.circleId, authorId)
  return {
    ...shown,
    userId: authorId,
    user,
    author: user,
    circle: { id: post.circleId, name: findCircle(post.circleId)?.name },
    likeCount: countLikes(post),
    collectCount: countMarks('collect', itself),
    commentCount: countComments(itself, readerId),
    isLiked: hasMark('like', readerId, itself),
  }
}

/** Nobody sees it until it has been approved. */
export function sendToReview(post: Post, why: string): void {
  posts.records = posts.records.filter((one) => one !== post)
  holdPost(post, { name: namePost(post), why, publish: () => posts.records.unshift(post) })
}

countPostsFrom(() => posts.records.map((post) => ({ ...post, likes: countLikes(post) })))

addCatalogueKind('post', {
  name: '帖子',
  otherTypes: ['CIRCLE_POST'],
  records: () => posts.records,
  describe: (post) => ({
    title: namePost(post),
    subtitle: readPlainText(post),
    cover: post.images[0],
    authorId: post.authorId,
    payload: { circleId: post.circleId, circleName: findCircle(post.circleId)?.name },
    heat: countLikes(post) * 10,
  }),
  isPublic,
  admit,
  admitComment: ({ circleId }, userId) => needVoice(circleId, userId),
  noteReports(post, reporters) {
    if (isReportedEnough(post.circleId, reporters)) sendToReview(post, `被 ${reporters} 人举报，已先行隐藏`)
  },
})

addPersonalData('posts', 'posts', ownRecords(posts))
