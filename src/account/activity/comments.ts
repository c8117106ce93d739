import { formatDateTime } from '@/core/format'
import { seededAvatarUrl } from '@/ui/seededAvatar'
import { readTarget, readTypeAmong, type Targeted } from './targets'
import { commonKinds, pickKinds } from './thingKinds'

export const commentTargetStyles = pickKinds(...commonKinds, 'question', 'classic')

export type CommentTargetType = keyof typeof commentTargetStyles

export const normalizeCommentTargetType = readTypeAmong(commentTargetStyles)

export interface ServerOwnComment extends Targeted {
  id?: string
  content?: string
  createdAt?: string
  likeCount?: number
  replyCount?: number
  hasReply?: boolean
  userId?: string
  user?: { nickname?: string; avatar?: string } | null
  isReplied?: boolean
  myReply?: { content?: string; createdAt?: string } | null
}

interface Said {
  content: string
  createdAt: string
}

interface CommentTarget {
  id: string
  type: CommentTargetType
  title: string
}

export interface MyComment extends Said {
  id: string
  likeCount: number
  replyCount: number
  hasReply: boolean
  target: CommentTarget & { cover?: string }
}

/** What somebody has said about a thing of one's own. */
export interface ReceivedComment extends Said {
  id: string
  isReplied: boolean
  commenter: { nickname: string; avatar: string }
  myContent: CommentTarget
  myReply?: Said
}

const readSaid = ({ content, createdAt }: Partial<Said>): Said => ({
  content: content ?? '',
  createdAt: formatDateTime(createdAt),
})

export const normalizeMyComment = (comment: ServerOwnComment): MyComment => ({
  id: comment.id ?? '',
  ...readSaid(comment),
  likeCount: Number(comment.likeCount) || 0,
  replyCount: Number(comment.replyCount) || 0,
  hasReply: Boolean(comment.hasReply),
  target: { ...readTarget(comment, normalizeCommentTargetType), cover: comment.target?.cover || undefined },
})

export function normalizeReceivedComment(comment: ServerOwnComment): ReceivedComment {
  const { id = '', user, userId, myReply } = comment
  return {
    id,
    ...readSaid(comment),
    isReplied: Boolean(comment.isReplied),
    commenter: {
      nickname: user?.nickname || '匿名用户',
      avatar: user?.avatar || seededAvatarUrl(userId ?? id),
    },
    myContent: readTarget(comment, normalizeCommentTargetType),
    myReply: myReply ? readSaid(myReply) : undefined,
  }
}
