import { path } from '@/core/path'
import { getJson } from '@/core/requestClient'

/** Where the picture of a live room comes from. */
export interface LivePlayUrl {
  flv?: string
  hls?: string
}

export const getPlayUrl = (roomId: string) => getJson<LivePlayUrl>(path`/live/rooms/${roomId}/play-url`)
