import { path } from '@/core/server/path'

export const roleKeyByServerRole: Readonly<Partial<Record<string, string>>> = {
  CIRCLE_OWNER: 'circle_owner',
  LECTURER: 'teacher',
  STATION_MASTER: 'station_owner',
  MERCHANT: 'merchant',
  OPERATOR: 'operator',
  STATION_OFFLINE_OWNER: 'offline_station',
  INSTITUTE_MEMBER: 'institute',
}

/** What somebody is besides a reader. */
export interface UserRole {
  type: string
  /** Of the circle, shop or station that it is about. */
  id: string
}

const dashboardPaths: Partial<Record<string, string>> = {
  teacher: '/teacher/dashboard',
  streamer: '/creator/live/console',
  creator: '/videos/creator',
  station_owner: '/operator/station-master-panel',
  merchant: '/pkg-merchant/dashboard/index',
  operator: '/operator/dashboard',
  offline_station: '/offline/manage',
  institute: '/institute/manage',
}

export const roleDashboardPath = (type: string, id = ''): string =>
  type === 'circle_owner'
    ? path`/pkg-circle/circles/manage?id=${id}`
    : (dashboardPaths[type] ?? '/pages/profile/index')
