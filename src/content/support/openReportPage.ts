import { navigate } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'

/** Opens the form that reports a thing, such as a "POST" or an "ARTICLE", to the platform. */
export function openReportPage(targetType: string, targetId: string, title = '', author = ''): void {
  const shortTitle = [...title].slice(0, 40).join('') // half of a rare character cannot be encoded
  const about = (shortTitle && path`&title=${shortTitle}`) + (author && path`&author=${author}`)
  void navigate(path`/pkg-report/index/index?targetType=${targetType}&targetId=${targetId}` + about)
}
