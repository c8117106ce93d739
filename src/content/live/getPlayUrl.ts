import { path } from '@/core/server/path'
import { getJson, getJsonSilent } from '@/core/server/requestClient'

/** Where the picture of a live room comes from. */
export interface LivePlayUrl {
  flv?: string
  hls?: string
  /** The host's own picture (also when missing), or one mixed with the guests'. */
  streamMode?: 'ORIGIN' | 'MIXED'
}

/** `silent` is for a picture that nobody has asked for: it never sends anybody to sign in. */
export const getPlayUrl = (roomId: string, { silent = false } = {}) =>
  (silent ? getJsonSilent : getJson)<LivePlayUrl>(path`/live/rooms/${roomId}/play-url`)
