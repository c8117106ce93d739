import { getJsonSilent } from '@/core/server/requestClient'

/** Each is true while that service runs in a reduced way. */
export type ServiceHealthFlags = Record<'live' | 'im' | 'vod' | 'ai' | 'pay', boolean>

const allWell: ServiceHealthFlags = { live: false, im: false, vod: false, ai: false, pay: false }

export const serviceHealthApi = {
  /** Never rejects: what cannot be asked counts as well. */
  getStatus: async (): Promise<ServiceHealthFlags> =>
    (await getJsonSilent<ServiceHealthFlags | null>('/health/degrade').catch(() => null)) ?? allWell,
}
