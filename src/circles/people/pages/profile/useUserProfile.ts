import { askExpert } from '@/circles/browse/links'
import type { PublicProfile, UserExpertService } from '@/circles/people/publicProfile'
import { fetchExpertServicesByUser, userProfileApi } from '@/circles/people/userProfileApi'
import { blockApi } from '@/content/people/blockApi'
import { openReportPage } from '@/content/support/openReportPage'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { getAccessToken, getCurrentUserId } from '@/core/session/session'
import { goToLogin } from '@/core/session/signIn'
import { toChatPermission } from '@/im/relation'
import { imApi } from '@/im/service/imApi'
import { setAtOnce } from '@/im/setAtOnce'
import { chooseAction, confirm, toastSuccess } from '@/platform/dialogs'

export function useUserProfile(id: string) {
  /** Undefined for a visitor, on one's own page, and when it cannot be read. */
  async function readPermission() {
    if (!getAccessToken() || id === getCurrentUserId()) return undefined
    return imApi.getRelationPolicy(id).then(toChatPermission, () => undefined)
  }

  // The buttons depend on all three, and would jump if they came one by one.
  async function load() {
    const [person, services, permission] = await Promise.all([
      userProfileApi.getProfile(id),
      fetchExpertServicesByUser(id),
      readPermission(),
    ])
    return { ...person, permission, offers: services.filter(({ questionPrice }) => questionPrice > 0) }
  }
  const content = usePageContent(load, undefined, { id, keepOnFailure: true })
  const published = usePageContent(() => userProfileApi.getPosts(id), [], { id, keepOnFailure: true })
  const { run } = useAction()

  function showFollowing(isFollowing: boolean) {
    if (!content.value || content.value.isFollowing === isFollowing) return
    const { stats } = content.value
    const followerCount = stats.followerCount + (isFollowing ? 1 : -1)
    content.value = { ...content.value, isFollowing, stats: { ...stats, followerCount } }
  }

  async function toggleFollow({ isFollowing }: PublicProfile) {
    if (!getAccessToken()) return goToLogin()
    const [send, done, fallback] = isFollowing
      ? [userProfileApi.unfollow, '已取消关注', '取消关注失败']
      : [userProfileApi.follow, '关注成功', '关注失败']
    await run(() => setAtOnce(!isFollowing, showFollowing, () => send(id)), { done, fallback })
  }

  async function block(name: string) {
    if (!getAccessToken()) return goToLogin()
    const message = `拉黑后将不再看到「${name}」的内容，也不会收到其私信。可在「我的-黑名单」中解除。`
    if (!(await confirm({ title: '拉黑用户', message, confirmText: '拉黑', isDangerous: true }))) return
    if (!(await run(() => blockApi.blockUser(id), { fallback: '操作失败' }))) return
    void toastSuccess('已拉黑')
    await Promise.all([content.load(), published.load()])
  }

  async function offerMore({ profile: { nickname } }: PublicProfile) {
    const chosen = await chooseAction(['举报', { name: '拉黑', isDangerous: true }])
    if (chosen === 0) openReportPage('USER', id, nickname)
    if (chosen === 1) await block(nickname)
  }

  async function consult(offers: UserExpertService[]) {
    const names = offers.map(({ circleName, questionPrice }) => `${circleName}（${questionPrice}金币/次）`)
    const chosen = offers.length > 1 ? await chooseAction(names) : 0
    if (chosen === undefined) return
    askExpert(offers[chosen].circleId, offers[chosen])
  }

  return { content, published, toggleFollow, offerMore, consult }
}
