import { navigate } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'

/** Opens the form that reports a post, an article or a person. Title and author remind the reporter what it is about. */
export function openReportPage(targetType: string, targetId: string, title = '', author = ''): void {
  const shortTitle = title.slice(0, 40).replace(/[\uD800-\uDBFF]$/, '') // half an emoji cannot be encoded
  navigate(
    path`/pkg-report/index/index?targetType=${targetType}&targetId=${targetId}` +
      (shortTitle && path`&title=${shortTitle}`) +
      (author && path`&author=${author}`),
  )
}
