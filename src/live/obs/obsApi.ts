import { path } from '@/core/server/path'
import { getJson, getJsonSilent, putJson } from '@/core/server/requestClient'
import type { LiveRoom } from '@/live/service/liveRoom'
import { needLiveStartOpen } from '@/live/service/studioCalls'
import { type SentStatus, type SentUrls, toObsStreamState } from './obsStream'

export const obsApi = {
  async readRoom(roomId: string): Promise<LiveRoom> {
    const room = await getJsonSilent<LiveRoom | null>(path`/live/rooms/${roomId}`)
    if (!room?.id) throw new Error('直播间不存在或已不可访问')
    return room
  },

  async readObsStreamState(roomId: string) {
    const [urls, stream] = await Promise.all([
      getJson<SentUrls | null>(path`/live/rooms/${roomId}/stream-urls`),
      getJson<SentStatus | null>(path`/live/rooms/${roomId}/stream-status`),
    ])
    return toObsStreamState(roomId, urls ?? {}, stream ?? {})
  },

  async start(roomId: string): Promise<void> {
    await needLiveStartOpen()
    await putJson(path`/live/rooms/${roomId}/start-obs`)
  },
}
