import { path } from '@/core/server/path'
import { getJson } from '@/core/server/requestClient'

/** Where the picture of a live room comes from. */
export interface LivePlayUrl {
  flv?: string
  hls?: string
}

export const getPlayUrl = (roomId: string) => getJson<LivePlayUrl>(path`/live/rooms/${roomId}/play-url`)
