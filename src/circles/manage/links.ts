import { navigate } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'

/** Opens a page of the circle's back office, such as "earnings" or, with `more`, a tab of "manage". */
export const openOfficePage = (name: string, circleId: string, more?: string) =>
  navigate([path`/pkg-circle/circles/${name}?id=${circleId}`, more].filter(Boolean).join('&'))
