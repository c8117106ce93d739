import { shallowRef } from 'vue'
import { getCurrentUserId } from '@/core/session/session'
import type { MediaMode, MicSeat } from '@/live/seats/micSeat'
import { micSeatApi } from '@/live/seats/micSeatApi'
import { createTurns } from '@/platform/turns'

const readyPause = 15_000

/** The viewer's seat at the server. Its calls take turns, so that a cancel gives back a seat that is still being asked for. */
export function useOwnSeat(roomId: string) {
  const seats = shallowRef<MicSeat[]>([])
  const turns = createTurns()
  let lastReadyAt = 0

  const find = () => seats.value.find(({ userId }) => userId === getCurrentUserId())
  const ignoreFailure = (call: () => Promise<unknown>) => void turns.take(call).catch(() => {})
  const forget = () => (seats.value = seats.value.filter((seat) => seat !== find()))

  function sendReadyPing(): void {
    lastReadyAt = Date.now()
    micSeatApi.ready(roomId).catch(() => {})
  }

  return {
    /** Everybody's, as last read. */
    seats,
    find,
    async read(isWanted: () => boolean): Promise<MicSeat | undefined> {
      await turns.settled()
      const answer = await micSeatApi.list(roomId)
      if (isWanted()) seats.value = answer
      return find()
    },
    request: (mode: MediaMode) => turns.take(() => micSeatApi.request(roomId, mode)),
    accept: () => turns.take(() => micSeatApi.respondInvite(roomId, 'ACCEPT')),
    decline(): void {
      forget()
      ignoreFailure(() => micSeatApi.respondInvite(roomId, 'DECLINE'))
    },
    leaveSeat(): void {
      const userId = getCurrentUserId()
      forget()
      if (userId) ignoreFailure(() => micSeatApi.leave(roomId, userId))
    },
    sendReadyPing,
    keepReady(): void {
      if (Date.now() - lastReadyAt > readyPause) sendReadyPing()
    },
  }
}
