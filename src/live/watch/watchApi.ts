import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJsonSilent, postJson, postJsonSilent } from '@/core/server/requestClient'
import { type Sent, toNumber } from '@/core/server/sent'
import { type LiveRoom, mapLiveStatus, toHost, toRoomHead } from '@/live/service/liveRoom'

/** What is known of a room before it is entered. */
export interface LivingRoomEntry {
  id: string
  title: string
  cover: string
  hostName: string
  hostAvatar: string
}

// Nobody has asked for the silent calls, so none of them sends a visitor to sign in.

export async function fetchLivingRooms(circleId = ''): Promise<LivingRoomEntry[]> {
  const ofCircle = circleId && path`&circleId=${circleId}`
  const answer = await getJsonSilent(`/live/rooms?status=LIVING&pageSize=30${ofCircle}`)
  return listIn<LiveRoom>(answer, 'rooms', 'data')
    .filter(({ id, status }) => id && mapLiveStatus(status) === 'live')
    .map((room) => ({ ...toRoomHead(room), ...toHost(room) }))
}

/** Resolves how many are in the room. */
export async function sendPresence(roomId: string, clientSessionId: string): Promise<number> {
  const address = path`/live/rooms/${roomId}/presence`
  const answer = await postJsonSilent<Sent<{ onlineCount: number }> | null>(address, { clientSessionId })
  return toNumber(answer?.onlineCount)
}

/** Never fails: a presence that is not renewed runs out. */
export const sendPresenceLeave = (roomId: string, clientSessionId: string) =>
  postJsonSilent<void>(path`/live/rooms/${roomId}/presence/leave`, { clientSessionId }).catch(() => {})

export async function likeLiveRoom(roomId: string): Promise<{ likeCount: number }> {
  const answer = await postJson<Sent<{ likeCount: number }> | null>(path`/live/rooms/${roomId}/like`)
  return { likeCount: toNumber(answer?.likeCount) }
}
