import { type CommentTarget, readLikedIds } from '@/content/comments/comment'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJsonSilent, postJson } from '@/core/server/requestClient'

/** The server can only turn a mark over. When it has taken away what the person wanted to set, it is turned again. */
async function turnTo(wanted: boolean, address: string, body: object, field: string): Promise<void> {
  const answer = Object(await postJson(address, body))
  if (answer[field] === !wanted) await postJson(address, body)
}

export const setLiked = (target: CommentTarget, isOn: boolean) =>
  turnTo(isOn, '/interaction/like', target, 'liked')

export const setCollected = (target: CommentTarget, isOn: boolean) =>
  turnTo(isOn, '/interaction/collect', target, 'collected')

export const setFollowing = (followedUserId: string, isOn: boolean) =>
  turnTo(isOn, '/interaction/follow', { followedUserId }, 'followed')

export async function fetchIsLiked({ targetType, targetId }: CommentTarget): Promise<boolean> {
  const answer = await getJsonSilent(
    path`/interaction/like/check?targetType=${targetType}&targetIds=${targetId}`,
  )
  return readLikedIds(Object(answer).data ?? answer).has(targetId)
}

/** The server has no such question, so the hundred newest collections are looked through. */
export async function fetchIsCollected({ targetType, targetId }: CommentTarget): Promise<boolean> {
  const answer = await getJsonSilent('/interaction/collect?page=1&pageSize=100')
  return listIn<CommentTarget>(answer, 'items').some(
    (one) => String(one.targetId) === targetId && (one.targetType ?? targetType) === targetType,
  )
}

export async function fetchIsFollowing(userId: string): Promise<boolean> {
  const { isFollowing, following } = Object(await getJsonSilent(path`/users/${userId}/is-following`))
  return Boolean(isFollowing ?? following)
}
