import { navigate } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'
import { getCurrentUserId } from '@/core/session/session'
import { toast } from '@/platform/dialogs'
import type { ExpertOffer } from './membership'

export const circleAddress = (id: string) => path`/pkg-circle/circles/detail?id=${id}`
export const expertsAddress = (id: string) => path`/pkg-circle/circles/consult-experts?circleId=${id}`

export const openCircle = (id: string) => navigate(circleAddress(id))
export const openPreview = (id: string) => navigate(path`/pkg-circle/circles/preview?id=${id}`)
export const openRenewal = (id: string) => navigate(path`/pkg-circle/circles/renew?id=${id}`)
export const openDashboard = (id: string) => navigate(path`/pkg-circle/circles/dashboard?id=${id}`)
export const openPost = (circleId: string, id: string) =>
  navigate(path`/pkg-circle/circles/post?circleId=${circleId}&id=${id}`)
export const openProfile = (userId: string) => navigate(path`/pkg-circle/user/profile?id=${userId}`)
export const openMyJoinRequests = () => navigate('/pkg-circle/circles/my-join-requests')
export const openCircleSearch = () => navigate('/pkg-circle/circles/search')
export const openCircleAffairs = () => navigate('/pkg-circle/circles/me')

export function askExpert(
  circleId: string,
  { id, name, avatar, questionPrice, peekPrice }: ExpertOffer,
): unknown {
  if (id === getCurrentUserId()) return toast('不能向自己提问')
  return navigate(
    path`/pkg-circle/circles/consult-ask?circleId=${circleId}&answererId=${id}&priceCoin=${questionPrice}` +
      path`&peekPriceCoin=${peekPrice}&expertName=${name}&expertAvatar=${avatar}`,
  )
}
