import { isRecord } from '@/core/server/isRecord'
import { listIn } from '@/core/server/listIn'
import { toQuery } from '@/core/server/path'
import { getJson, getJsonSilent, postForResult } from '@/core/server/requestClient'
import { sendOrFind } from '@/core/server/sendOrFind'
import { getAccessToken, getCurrentUser, getCurrentUserId } from '@/core/session/session'

export interface Comment {
  id: string
  user: { id: string; nickname: string; avatar: string }
  content: string
  createdAt: string
  likeCount: number
  /** Told by the like check only. */
  isLiked: boolean
  isPinned: boolean
  /** All of them, in the order of the talk; they have none of their own. */
  replies: Comment[]
  /** Whom a reply answers, unless it is the comment itself. */
  replyToName?: string
}

interface RawComment {
  id: string | number
  userId: string | number
  user: Partial<{ id: string | number; nickname: string; avatar: string }> | null
  content: string
  createdAt: string
  likeCount: number
  likes: number
  isPinned: boolean
  isTop: boolean
  replies: unknown
}

export const normalizeComment = (raw: Partial<RawComment>): Comment => ({
  id: String(raw.id || ''),
  user: {
    id: String(raw.user?.id ?? raw.userId ?? ''),
    nickname: raw.user?.nickname ?? '匿名',
    avatar: raw.user?.avatar ?? '',
  },
  content: raw.content ?? '',
  createdAt: raw.createdAt ?? '',
  likeCount: raw.likeCount ?? raw.likes ?? 0,
  isLiked: false,
  isPinned: raw.isPinned ?? raw.isTop ?? false,
  replies: [],
})

/** A reply, then what answers it, then the next reply. */
export function flattenReplies(replies: unknown, list: Comment[] = [], replyToName?: string): Comment[] {
  for (const raw of listIn<RawComment>(replies)) {
    const reply = { ...normalizeComment(raw), ...(replyToName !== undefined && { replyToName }) }
    list.push(reply)
    flattenReplies(raw.replies, list, reply.user.nickname)
  }
  return list
}

export const toCommentTree = (raw: Partial<RawComment>): Comment => ({
  ...normalizeComment(raw),
  replies: flattenReplies(raw.replies),
})

export interface CommentPage {
  items: Comment[]
  total: number
  page: number
  pageSize: number
}

export interface CommentTarget {
  /** "POST", "ARTICLE" or "CLASSIC_BOOK". */
  targetType: string
  targetId: string
}

export async function fetchComments(
  { targetType, targetId }: CommentTarget,
  page?: number,
  pageSize?: number,
): Promise<CommentPage> {
  const answer = await getJson(`/comment?${toQuery({ targetType, targetId, page, pageSize })}`)
  const items = listIn<RawComment>(answer, 'data', 'items', 'comments').map(toCommentTree)
  const told = (isRecord(answer) ? answer : {}) as Partial<CommentPage>
  return {
    items,
    total: told.total ?? items.length,
    page: told.page ?? (page || 1),
    pageSize: told.pageSize ?? (pageSize || items.length),
  }
}

async function findOwnComment(target: CommentTarget, content: string, parentId?: string) {
  const { items } = await fetchComments(target, 1, 50)
  const threadOf = (id: string) => items.find((one) => [one, ...one.replies].some((said) => said.id === id))
  const near = parentId ? (threadOf(parentId)?.replies ?? []) : items
  return near.find((one) => one.user.id === getCurrentUserId() && one.content === content)
}

export async function sendComment(
  target: CommentTarget,
  content: string,
  parentId?: string,
): Promise<Comment> {
  const comment = { ...target, content, parentId }
  const send = async () => toCommentTree(await postForResult<Partial<RawComment>>('/comment', comment))
  return sendOrFind(comment, send, () => findOwnComment(target, content, parentId))
}

/** Marks what the signed-in person likes. Without an answer nothing is marked. */
export async function checkLikes(comments: Comment[]): Promise<void> {
  const all = comments.flatMap((comment) => [comment, ...comment.replies]).filter(({ id }) => id)
  if (!getAccessToken() || !all.length) return
  const ids = all.map(({ id }) => encodeURIComponent(id)).join()
  const answer = await getJsonSilent(`/interaction/like/check?targetType=COMMENT&targetIds=${ids}`).catch(
    () => null,
  )
  const liked = readLikedIds(isRecord(answer) && 'data' in answer ? answer.data : answer)
  for (const comment of all) if (liked.has(comment.id)) comment.isLiked = true
}

/** The server sends a list of ids, of records with ids, or a record with an id for each name. */
export function readLikedIds(answer: unknown): Set<string> {
  if (Array.isArray(answer)) return new Set(answer.map((one) => String(one?.targetId ?? one?.id ?? one)))
  return new Set(
    Object.entries(isRecord(answer) ? answer : {}).flatMap(([id, told]) =>
      (isRecord(told) ? (told.liked ?? told.isLiked) : told) ? id : [],
    ),
  )
}

/** What the signed-in person has just written, to be shown before the server has it. */
export function makeUnsentComment(content: string, replyToName?: string): Comment {
  const { id = '', nickname, avatar = '' } = getCurrentUser() ?? {}
  const user = { id: String(id), nickname: nickname || '我', avatar }
  const createdAt = new Date().toISOString()
  return { ...normalizeComment({ id: `temp-${Date.now()}`, user, content, createdAt }), replyToName }
}

/** Still on its way to the server. */
export const isUnsent = ({ id }: Comment): boolean => id.startsWith('temp-')
