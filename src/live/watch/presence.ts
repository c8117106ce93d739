import { onScopeDispose } from 'vue'
import type { RequestError } from '@/core/server/apiAnswer'
import { createPollLoop, type IsValid } from '@/platform/pollLoop'
import { createTurns, type Turns } from '@/platform/turns'
import { createUuid } from '@/platform/uuid'
import { sendPresence, sendPresenceLeave } from './watchApi'

const heartbeatPause = 20_000

/** One for a page and all rooms that it shows, so that coming back to a room never overtakes having left it. */
export function createPresenceSession() {
  const rooms = new Map<string, Turns>()
  return {
    presenceClientSessionId: `live-${Date.now().toString(36)}-${createUuid().slice(-10)}`,
    turnsOf(roomId: string): Turns {
      const turns = rooms.get(roomId) ?? createTurns()
      rooms.set(roomId, turns)
      return turns
    },
  }
}

export interface PresenceOptions {
  session: ReturnType<typeof createPresenceSession>
  roomId: string
  /** False while the page is hidden, and once the live is over. */
  isActive(): boolean
  onOnlineCount(count: number): void
}

/** Keeps the viewer counted in a room, from the first touch until they leave it or its component goes. */
export function usePresenceHeartbeat({ session, roomId, isActive, onOnlineCount }: PresenceOptions) {
  const { presenceClientSessionId, turnsOf } = session
  const turns = turnsOf(roomId)
  let failures = 0

  const getPause = () => (failures ? Math.min(heartbeatPause, 1000 * 2 ** (failures - 1)) : heartbeatPause)

  async function beat(isValid: IsValid): Promise<void> {
    if (!isValid()) return
    try {
      const count = await sendPresence(roomId, presenceClientSessionId)
      if (!isValid()) return
      failures = 0
      onOnlineCount(count)
    } catch (error) {
      if (!isValid()) return
      failures++
      const { status, code } = error as RequestError
      console.warn('[live] presence heartbeat retry', { roomId, retryInMs: getPause(), status, code })
    }
  }
  const loop = createPollLoop((isValid) => turns.take(() => beat(isValid)), getPause)

  function touchPresence(): void {
    if (!isActive()) return
    if (loop.isActive()) loop.refresh()
    else loop.start()
  }

  function leavePresence(): void {
    if (!loop.isActive()) return
    loop.stop()
    failures = 0
    void turns.take(() => sendPresenceLeave(roomId, presenceClientSessionId))
  }

  onScopeDispose(() => {
    leavePresence()
    loop.dispose()
  })
  return { touchPresence, leavePresence }
}
