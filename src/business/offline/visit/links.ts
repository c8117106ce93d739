import type { StationBrief } from '@/business/offline/offlineRecords'
import { navigate } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'
import { toast } from '@/platform/dialogs'
import { callPhone, openUrl } from '@/platform/openUrl'

export const openStation = (id: string) => navigate(path`/offline/stations/${id}`)

export const openCourse = (id: string) => navigate(path`/offline/courses/${id}`)

export const registrationsAddress = '/offline/checkin'

export const ticketAddress = (courseId: string) => path`/offline/checkin?courseId=${courseId}`

export const openClassmates = (circleId: string) => navigate(path`/pkg-circle/circles/detail?id=${circleId}`)

export function callStation(station?: StationBrief, withoutPhone = '驿站未留电话'): void {
  if (station?.phone) callPhone(station.phone)
  else void toast(withoutPhone)
}

/** A station has no coordinates, so the map is asked for its address. */
export function showWayTo({ name, city = '', address }: StationBrief): void {
  void toast('正在打开地图导航')
  openUrl(path`https://uri.amap.com/search?keyword=${address || name}&city=${city}`)
}
