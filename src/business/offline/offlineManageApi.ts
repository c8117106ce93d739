import { postJson } from '@/core/server/requestClient'
import { sharedCalls } from './sharedCalls'

export type StationApplication = Record<'name' | 'city' | 'address' | 'phone', string>

export const offlineManageApi = {
  ...sharedCalls,

  /** The station opens once the platform has reviewed it. */
  createStation: (application: StationApplication) => postJson('/offline/stations', application),
}
