import { toAmount } from '@/core/format'
import { path } from '@/core/server/path'
import { needRecord } from '@/core/server/recordReader'
import { deleteJson, getJson, postJson } from '@/core/server/requestClient'
import { type CirclePostDetail, type PostAttachment, toPostDetail } from './post'

async function fetchCommentCount(postId: string): Promise<number> {
  const answer = await getJson(path`/comment/count?targetType=POST&targetId=${postId}`)
  return toAmount(typeof answer === 'number' ? answer : Object(answer).count)
}

/** Notifications and feeds know only the post, not its circle. */
export async function fetchPost(postId: string, circleId = ''): Promise<CirclePostDetail> {
  const [post, comments] = await Promise.all([
    getJson(circleId ? path`/circles/${circleId}/posts/${postId}` : path`/circles/posts/${postId}`),
    fetchCommentCount(postId).catch(() => 0),
  ])
  return toPostDetail({ circleId: circleId || undefined, ...needRecord(post) }, comments)
}

export function createPost(
  circleId: string,
  { content, images, attachments }: { content: string; images: string[]; attachments: PostAttachment[] },
) {
  const withoutImages = attachments.length ? 'FILE' : 'TEXT'
  return postJson<{ status?: string } | null>(path`/circles/${circleId}/posts`, {
    type: images.length ? 'IMAGE' : withoutImages,
    content,
    images: images.length ? images : undefined,
    attachments: attachments.length ? attachments : undefined,
    status: 'PUBLISHED',
  })
}

/** These two turn their mark over; the server may tell how it stands now. */
export const pinCirclePost = (circleId: string, postId: string) =>
  postJson<{ isTop?: boolean } | null>(path`/circles/${circleId}/posts/${postId}/top`)

export const markCirclePostEssence = (circleId: string, postId: string) =>
  postJson<{ isEssence?: boolean } | null>(path`/circles/${circleId}/posts/${postId}/essence`)

export const deleteCirclePost = (circleId: string, postId: string) =>
  deleteJson(path`/circles/${circleId}/posts/${postId}`)
