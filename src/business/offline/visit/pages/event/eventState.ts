import type { OfflineEvent } from '@/business/offline/offlineRecords'
import { holdsSeat } from '@/business/offline/visit/seats'
import { type CourseDisplayStatus, countRegistered } from '@/business/offline/vocabulary'

/** Unlike a course, an event is not reviewed, and 0 seats are no limit. */
export function getEventDisplayStatus(event: OfflineEvent): CourseDisplayStatus {
  if (event.status === 'CANCELLED') return 'cancelled'
  if (event.status === 'DRAFT') return 'draft'
  const [now, start, end] = [Date.now(), Date.parse(event.startTime), Date.parse(event.endTime)]
  if (event.status === 'FINISHED' || now > end) return 'ended'
  if (now >= start && now <= end) return 'ongoing'
  return event.maxAttendees > 0 && countRegistered(event) >= event.maxAttendees ? 'full' : 'enrolling'
}

export const isFree = ({ price }: OfflineEvent) => Number(price) === 0

export const canRegister = (event: OfflineEvent) =>
  getEventDisplayStatus(event) === 'enrolling' && isFree(event) && !holdsSeat(event.myRegistration)

/** Who wants to come to a paid event arranges it with the station. */
export const mustCall = (event: OfflineEvent) =>
  getEventDisplayStatus(event) === 'enrolling' && !isFree(event) && !holdsSeat(event.myRegistration)

export const hasVoucher = (event: OfflineEvent) =>
  holdsSeat(event.myRegistration) && event.status === 'PUBLISHED'

export function describeStanding(event: OfflineEvent): string {
  const status = getEventDisplayStatus(event)
  if (status === 'cancelled') return '活动已取消，原凭证不再用于入场'
  if (event.myRegistration?.status === 'SIGNED_IN') return '你已到店签到'
  if (event.myRegistration?.status === 'REGISTERED') return '你已报名，凭证仅供本人到店出示'
  if (status === 'full') return '名额已满'
  if (status !== 'enrolling') return '活动已开始或结束，无法报名'
  return isFree(event) ? '免费报名；平台不会在此收款' : '收费活动无法在此报名，请联系驿站；平台不会在此收款'
}
