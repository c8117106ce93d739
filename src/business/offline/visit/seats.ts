import type { OfflineGathering, RegistrationStatus } from '@/business/offline/offlineRecords'
import { toLeadingAmount } from '@/core/format'
import { alert } from '@/platform/dialogs'

export const isPaid = (course?: Pick<OfflineGathering, 'price'>) => toLeadingAmount(course?.price) > 0

export const holdsSeat = (registration?: { status: RegistrationStatus } | null) =>
  Boolean(registration && registration.status !== 'CANCELLED')

/** Exactly 24 hours before the start is still in time; without a start the server decides. */
export const isTooLateToCancel = (course?: Pick<OfflineGathering, 'startTime'>) =>
  Date.parse(course?.startTime ?? '') - Date.now() < 24 * 3_600_000

export const tellTooLateToCancel = () =>
  alert({ title: '不足24小时', message: '距开课不足24小时，无法在线取消；请联系驿站协商处理' })
