import { shareViaSystem } from '@/content/sharing/share'
import { sharePageAs } from '@/content/sharing/sharePageAs'
import { useAction } from '@/core/page/useAction'
import { teacherPagePath } from '@/courses/catalogue/teacherProfile'
import { linkToTeacher } from './nameCard'

/** Whoever shares this page passes on the teacher's public one. Answers what a share button calls. */
export function useTeacherShare(describe: () => { userId: string; title: string; cover?: string }) {
  sharePageAs(() => ({ ...describe(), path: teacherPagePath(describe().userId) }))

  const { run } = useAction()
  return () => {
    const { userId, title, cover } = describe()
    return run(() => shareViaSystem({ title, url: linkToTeacher(userId), imageUrl: cover }))
  }
}
