import { type ExpertOffer, type SentOffer, toExpertOffer } from '@/circles/browse/membership'
import { path } from '@/core/server/path'
import { recordReader } from '@/core/server/recordReader'
import { getCurrentUserId } from '@/core/session/session'

export interface PublicProfile {
  profile: {
    id: string
    nickname: string
    avatar: string
    bio?: string
    verified: boolean
    verifiedTitle?: string
  }
  stats: { followingCount: number; followerCount: number; likeCount: number }
  /** The counts that this person does not show. */
  hiddenStats: string[]
  /** Whether the one who looks follows this person. */
  isFollowing: boolean
  isMutualFollow: boolean
  isSelf: boolean
}

export type SentProfile = { hiddenStats?: string[] | null } & {
  [Field in Exclude<keyof PublicProfile, 'hiddenStats'>]?: Partial<PublicProfile[Field]> | null
}

export const toPublicProfile = (userId: string, { profile, stats, ...sent }: SentProfile): PublicProfile => ({
  profile: {
    id: String(profile?.id ?? userId),
    nickname: profile?.nickname || '用户',
    avatar: profile?.avatar ?? '',
    bio: profile?.bio || undefined,
    verified: Boolean(profile?.verified),
    verifiedTitle: profile?.verifiedTitle || undefined,
  },
  stats: {
    followingCount: stats?.followingCount ?? 0,
    followerCount: stats?.followerCount ?? 0,
    likeCount: stats?.likeCount ?? 0,
  },
  hiddenStats: sent.hiddenStats ?? [],
  isFollowing: Boolean(sent.isFollowing),
  isMutualFollow: Boolean(sent.isMutualFollow),
  isSelf: Boolean(sent.isSelf) || userId === getCurrentUserId(),
})

/** What a person asks for their advice in one circle. */
export interface UserExpertService extends ExpertOffer {
  circleCover: string
}

export const toUserExpertService = (sent: SentOffer): UserExpertService => ({
  ...toExpertOffer(sent),
  circleCover: sent.circle?.cover ?? '',
})

export interface PublishedItem {
  id: string
  type: 'post' | 'article' | 'video'
  title: string
  content: string
  /** A post has pictures, the others a cover. */
  images?: string[]
  cover?: string
  createdAt: string
  likeCount: number
  isLiked: boolean
  commentCount: number
}

export const toPublishedItem = recordReader<PublishedItem>({
  id: '',
  type: 'post',
  title: '',
  content: '',
  createdAt: '',
  likeCount: 0,
  isLiked: false,
  commentCount: 0,
})

const kindLabels: Partial<Record<string, string>> = { post: '帖子', article: '文章', video: '短视频' }
export const getContentKindLabel = (type: string) => kindLabels[type] ?? '内容'

export const addressOf = ({ type, id }: PublishedItem) =>
  ({
    post: path`/pkg-circle/circles/post?id=${id}`,
    article: path`/articles/${id}`,
    video: path`/video/${id}`,
  })[type]
