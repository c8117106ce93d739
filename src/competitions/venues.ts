import { recordReader } from '@/core/server/recordReader'

/** Where a round takes place that is held in person. */
export interface OfflineEvent {
  title: string
  stationName: string
  location: string
  startTime?: string
  endTime?: string
}

export interface OfflineRoundSession {
  title: string
  event: OfflineEvent
}

const blankEvent: OfflineEvent = { title: '', stationName: '', location: '' }

export const toRoundSession = recordReader<OfflineRoundSession>({ title: '', event: blankEvent })

export interface OfflinePass {
  /** What the code holds, and what staff type. */
  token?: string
  status: string
}

export interface OfflinePassRecord {
  event: OfflineEvent
  pass?: OfflinePass
}

export const toPassRecord = recordReader<OfflinePassRecord>({ event: blankEvent })

/** A match on a live stream, as the signed-in person stands in it. */
export interface LivePkSession {
  id: string
  status: string
  role: string
  participantStatus?: string
}

export const toPkSession = recordReader<LivePkSession>({ id: '', status: '', role: '' })
