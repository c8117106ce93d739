import { offlineManageApi } from '@/business/offline/offlineManageApi'
import { navigate } from '@/core/navigation/navigation'
import { type PageContentOptions, usePageContent } from '@/core/page/usePageContent'
import { path } from '@/core/server/path'
import { usePageQuery } from '@/platform/pageStack/hooks'

export const useStationId = () => usePageQuery().stationId ?? ''

/** Something of the station that the address names. */
export function useStationContent<Loaded>(
  fetch: (stationId: string) => Promise<Loaded>,
  options?: PageContentOptions<Loaded>,
) {
  const id = useStationId()
  return usePageContent(() => fetch(id), undefined, { id, needsAccount: true, ...options })
}

/** Everybody may read a station's public courses, so it is asked at the same time who runs it. */
export async function fetchOwnCourses(stationId: string) {
  const [own, courses] = await Promise.all([
    offlineManageApi.getMyStation(),
    offlineManageApi.getManageCourses(stationId),
  ])
  if (own?.id !== stationId) throw new Error('无权管理该驿站')
  return courses
}

/** The words for the states of such content. */
export const stationStates = { signedOut: '请先登录', missing: '缺少驿站参数' }

export const previewStation = (id: string) => navigate(path`/pkg-offline/station-detail/index?id=${id}`)

export const openRoster = (stationId: string, courseId: string) =>
  navigate(path`/offline/manage/checkin?stationId=${stationId}&courseId=${courseId}`)

/** Filters for `AppTabs`, each with how many it holds; 0 is shown too. */
export const countedTabs = <Key extends string>(labels: Record<Key, string>, list: (key: Key) => unknown[]) =>
  (Object.keys(labels) as Key[]).map((key) => ({ key, label: labels[key], count: String(list(key).length) }))
