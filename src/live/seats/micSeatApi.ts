import { path } from '@/core/server/path'
import { deleteJson, getJson, postJson, putJson } from '@/core/server/requestClient'
import { toList } from '@/core/server/sent'
import {
  type HostReadyState,
  type MediaMode,
  type MicSeat,
  type RtcConfig,
  type SeatAction,
  seatPositions,
} from './micSeat'

const isSeatTakenError = ({ message }: Error) =>
  message.includes('麦位已被占用') || (message.includes('seat') && message.includes('occupied'))

export const micSeatApi = {
  /** Applies for this seat, or else for the first that is not taken. */
  async request(roomId: string, mediaMode: MediaMode = 'AUDIO', wanted?: number): Promise<MicSeat> {
    let refusal: unknown
    for (const position of wanted ? [wanted] : seatPositions) {
      try {
        return await postJson<MicSeat>(path`/live/rooms/${roomId}/mics`, { mediaMode, position })
      } catch (error) {
        refusal = error
        if (!isSeatTakenError(error as Error)) break
      }
    }
    throw refusal
  },

  list: async (roomId: string): Promise<MicSeat[]> =>
    toList(await getJson<MicSeat[] | null>(path`/live/rooms/${roomId}/mics`)),
  manage: (roomId: string, userId: string, action: SeatAction, position?: number) =>
    putJson<void>(path`/live/rooms/${roomId}/mics/manage`, {
      userId,
      action,
      position: position || undefined,
    }),
  invite: (roomId: string, userId: string, mediaMode: MediaMode, position?: number) =>
    postJson<void>(path`/live/rooms/${roomId}/mics/invite`, {
      userId,
      mediaMode,
      position: position || undefined,
    }),
  respondInvite: (roomId: string, action: 'ACCEPT' | 'DECLINE') =>
    putJson<MicSeat>(path`/live/rooms/${roomId}/mics/invite/respond`, { action }),
  leave: (roomId: string, userId: string) => deleteJson<void>(path`/live/rooms/${roomId}/mics/${userId}`),

  getRtcConfig: (roomId: string) => getJson<RtcConfig>(path`/live/rooms/${roomId}/rtc-config`),
  /** A guest says again and again that they are connected; the host, that their stream is up. */
  ready: (roomId: string) => putJson<void>(path`/live/rooms/${roomId}/mics/ready`),
  hostReady: (roomId: string) => putJson<HostReadyState>(path`/live/rooms/${roomId}/host/ready`),
  hostNotReady: (roomId: string) => deleteJson<void>(path`/live/rooms/${roomId}/host/ready`),
}
