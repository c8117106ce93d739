import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'

/** Somebody has opened what a station has pinned. */
export const visits = keep((): { userId: string; stationId: string; createdAt: string }[] => [])
addPersonalData('profile', 'stationVisits', ownRecords(visits))
