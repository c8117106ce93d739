import { putJson } from '@/core/server/requestClient'
import {
  getAccessToken,
  getAccountRevision,
  getCurrentUser,
  type SessionUser,
  storeCurrentUser,
} from '@/core/session/session'

export interface InterestTopic {
  key: string
  label: string
  description: string
  icon: string
  tags: string[]
}

/** The topics to choose from. The user's field of the same name holds the labels of those that were chosen. */
export const interestCategories: InterestTopic[] = [
  {
    key: 'yixue',
    label: '命理易学',
    description: '八字 · 紫微 · 六爻 · 风水',
    icon: 'compass',
    tags: ['八字命理', '紫微斗数', '六爻占卜', '风水堪舆', '奇门遁甲', '周易易经'],
  },
  {
    key: 'jingdian',
    label: '经典研读',
    description: '论语 · 道德经 · 古籍',
    icon: 'book-open',
    tags: ['儒家经典', '道家', '佛学', '中华历史'],
  },
  {
    key: 'shici',
    label: '诗词书画',
    description: '唐诗宋词 · 书法 · 国画',
    icon: 'book-heart',
    tags: ['诗词歌赋', '唐诗宋词', '书法', '国画', '篆刻印章'],
  },
  {
    key: 'yangsheng',
    label: '养生武艺',
    description: '中医 · 太极 · 茶道',
    icon: 'heart',
    tags: ['中医养生', '太极武术', '茶道'],
  },
  {
    key: 'minsu',
    label: '节气民俗',
    description: '节气 · 民俗 · 择日',
    icon: 'calendar',
    tags: ['节气民俗', '花鸟虫鱼', '器物收藏'],
  },
  {
    key: 'yayi',
    label: '琴棋雅艺',
    description: '古琴 · 香道 · 雅集',
    icon: 'music',
    tags: ['古典音乐', '琴棋书画'],
  },
]

/** More words that point to a topic when they stand among a user's interests. */
export const interestKeywords: Partial<Record<string, string[]>> = {
  yixue: [
    '易经',
    '风水',
    '八字',
    '梅花易数',
    '六爻',
    '面相',
    '手相',
    '姓名学',
    '择日',
    '阴宅',
    '阳宅',
    '命理',
    '占卜',
    '周易',
  ],
  jingdian: ['国学', '道学', '儒学'],
}

export const maxInterests = 3

/** The keys of the topics that a user's interests point to. */
export function findTopics(interests: unknown): string[] {
  if (!Array.isArray(interests)) return []
  return interestCategories
    .filter(({ key, label, tags }) =>
      [key, label, ...tags, ...(interestKeywords[key] ?? [])].some((word) => interests.includes(word)),
    )
    .map(({ key }) => key)
    .slice(0, maxInterests)
}

export type InterestGuideState = 'complete' | 'pending' | 'unknown'

/** Whether the user has been through the interests guide. */
export function getInterestGuideState(user: SessionUser | null | undefined): InterestGuideState {
  const interests = user?.interestCategories ?? []
  if (!user?.id || !Array.isArray(interests)) return 'unknown'
  const hasInterest = interests.some((interest) => typeof interest === 'string' && interest.trim())
  if (user.interestGuideCompleted === true || hasInterest) return 'complete'
  return user.interestGuideCompleted === false ? 'pending' : 'unknown'
}

/** Takes the interests of the server's record over into the stored user; false when it is not the same person's. */
export function syncInterestState(answer: SessionUser | null | undefined): boolean {
  const user = getCurrentUser()
  const state = getInterestGuideState(answer)
  if (!getAccessToken() || !answer?.id || user?.id !== answer.id || state === 'unknown') return false
  storeCurrentUser({
    ...user,
    interestCategories: answer.interestCategories ?? [],
    interestGuideCompleted: state === 'complete',
  })
  return true
}

/** Throws unless the answer to a save proves that this user's interests are stored. */
export function assertInterestsSaved(answer: SessionUser | null | undefined, userId: unknown): void {
  const interests = answer?.interestCategories
  const isSaved =
    answer?.id === userId &&
    answer?.interestGuideCompleted === true &&
    Array.isArray(interests) &&
    interests.every((interest) => typeof interest === 'string') &&
    syncInterestState(answer)
  if (!isSaved) throw new Error('兴趣保存尚未确认，请稍后重试')
}

/** Tells after an await whether it is still the same person's turn. A renewed token makes no other person. */
export function watchPerson(): () => boolean {
  const revision = getAccountRevision()
  const userId = getCurrentUser()?.id
  return () => getAccountRevision() === revision && getCurrentUser()?.id === userId
}

/** Ends the interests guide, with the labels of the chosen topics or with none. Rejects with the text to show. */
export async function saveInterests(labels?: string[]): Promise<void> {
  const userId = getCurrentUser()?.id
  if (!getAccessToken() || !userId) throw new Error('请先登录后设置兴趣')
  if (labels && !labels.length) throw new Error('请至少选择一个兴趣')
  const isSamePerson = watchPerson()
  const answer = await putJson<SessionUser | null>('/users/profile', {
    interestGuideCompleted: true,
    interestCategories: labels,
  })
  if (!isSamePerson()) throw new Error('账号状态已变化，请重新进入')
  assertInterestsSaved(answer, userId)
}
