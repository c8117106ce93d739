import { shareViaSystem, useShareActions } from '@/content/sharing/share'
import { useAction } from '@/core/page/useAction'
import { teacherPagePath } from '@/courses/catalogue/teacherProfile'
import { onShareToChat, onShareToTimeline } from '@/platform/pageStack/hooks'
import { linkToTeacher } from './nameCard'

/** Whoever shares this page passes on the teacher's public one. Answers what a share button calls. */
export function useTeacherShare(describe: () => { userId: string; title: string; cover?: string }) {
  const { toAppMessage, toTimeline } = useShareActions()
  const target = () => ({ ...describe(), path: teacherPagePath(describe().userId) })
  onShareToChat(() => toAppMessage(target()))
  onShareToTimeline(() => toTimeline(target()))

  const { run } = useAction()
  return () => {
    const { userId, title, cover } = describe()
    return run(() => shareViaSystem({ title, url: linkToTeacher(userId), imageUrl: cover }))
  }
}
