import { navigate, tryPage } from '@/core/navigation/navigation'
import { hasPurchaseIdentity } from '@/core/purchaseIdentity/identities'
import { path } from '@/core/server/path'
import { loginRedirectKey } from '@/core/session/storageKeys'
import { toast } from '@/platform/dialogs'
import { storage } from '@/platform/storage'

export const playerPagePath = (courseId: string, lessonId?: string): string =>
  path`/pkg-course/player/index?id=${courseId}` + (lessonId ? path`&lesson=${lessonId}` : '')

let isOpeningLogin = false

/** Whether the person may go on to the player now. If not, they are asked to sign in, and then come to this lesson. */
export function requireLoginForPlayer(courseId: string, lessonId?: string, replace = false): boolean {
  if (hasPurchaseIdentity()) return true
  if (isOpeningLogin) return false
  try {
    storage.set(loginRedirectKey, playerPagePath(courseId, lessonId))
  } catch {
    void toast('暂时无法进入登录，请重试')
    return false
  }
  isOpeningLogin = true
  tryPage('/pkg-auth/login/index', { replace })
    .catch(() => toast('登录页暂时无法打开，请重试'))
    .finally(() => (isOpeningLogin = false))
  return false
}

export function openCoursePlayer(courseId: string, lessonId?: string): void {
  if (!courseId) void toast('缺少课程参数，请重新打开课程')
  else if (requireLoginForPlayer(courseId, lessonId)) navigate(playerPagePath(courseId, lessonId))
}
