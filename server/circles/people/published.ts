import { newestFirst } from '@server/base/records'
import { toTarget } from '@server/catalogue/catalogue'
import { findMember } from '@server/circles/browse/memberships'
import { describeArticle, listArticles } from '@server/circles/posts/articles'
import { countLikes, isPublic, posts, readPlainText } from '@server/circles/posts/posts'
import { comments, countCommentLikes, countComments } from '@server/content/comments'
import { hasMark } from '@server/content/marks'
import { countFigures } from '@server/live/rooms/events'
import { listRoomsOf } from '@server/live/rooms/rooms'
import { countLikes as countVideoLikes, listVideos } from '@server/video/videos'
import type { PublishedItem } from '@/circles/people/publicProfile'

type Work = Omit<PublishedItem, 'commentCount' | 'isLiked'>

/** What one person has published and another may read, the newest first. */
export function listPublished(authorId: string, readerId: string | undefined): PublishedItem[] {
  const isTheirs = (record: { authorId: string }) => record.authorId === authorId
  const works: Work[] = [
    ...posts.records
      .filter(
        (post) =>
          isTheirs(post) && (isPublic(post) || readerId === authorId || findMember(post.circleId, readerId)),
      )
      .map((post): Work => {
        const { id, title, images, createdAt } = post
        return {
          id,
          type: 'post',
          title,
          content: readPlainText(post),
          images,
          createdAt,
          likeCount: countLikes(post),
        }
      }),
    ...listArticles(readerId)
      .filter(isTheirs)
      .map((article): Work => {
        const { id, title, excerpt, cover, createdAt, likeCount } = describeArticle(article, readerId)
        return { id, type: 'article', title, content: excerpt, cover, createdAt, likeCount }
      }),
    ...listVideos(readerId)
      .filter(isTheirs)
      .map((video): Work => {
        const { id, title, description: content, coverUrl: cover, createdAt } = video
        return { id, type: 'video', title, content, cover, createdAt, likeCount: countVideoLikes(video) }
      }),
  ]
  return works.sort(newestFirst).map((work) => {
    const itself = toTarget(work.type, work.id)
    return {
      ...work,
      commentCount: countComments(itself, readerId),
      isLiked: hasMark('like', readerId, itself),
    }
  })
}

/** What others have liked of somebody: their published works, their lives, and what they have said. */
export const countLikesFor = (userId: string): number =>
  [
    ...listPublished(userId, userId).map(({ likeCount }) => likeCount),
    ...listRoomsOf(userId).map((room) => countFigures(room).likes),
    ...comments.records.filter((comment) => comment.userId === userId).map(countCommentLikes),
  ].reduce((sum, count) => sum + count, 0)
