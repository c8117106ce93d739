import { ref, watch } from 'vue'
import { usePolling } from '@/core/page/usePolling'
import { useTicket } from '@/core/page/useTicket'
import { failureText, isClosed } from '@/core/server/apiAnswer'
import { getAccessToken } from '@/core/session/session'
import type { WatchedRoom } from '@/live/service/watchRecords'
import { useGiving } from '@/live/watch/gifts/useGiving'
import { useGuestSeat } from '@/live/watch/mic/useGuestSeat'
import { usePresenceHeartbeat } from '@/live/watch/presence'
import type { Sitting } from '@/live/watch/sitting'
import { useFollowing } from '@/live/watch/talk/useFollowing'
import { usePublicScreen } from '@/live/watch/talk/usePublicScreen'
import type { LivingRoomEntry } from '@/live/watch/watchApi'
import { usePlayback } from './usePlayback'
import { useRoom } from './useRoom'

const pollPause = 5000

/** Watching one room: joins its concerns, and says what each does at a load, a poll, a hide, a show and the end. */
export function useWatching(
  entry: LivingRoomEntry,
  sitting: Sitting,
  onLoaded: (room: WatchedRoom) => void,
  onShutOut: () => void,
) {
  const { id: roomId } = entry
  const { api, isVisible, playUrlCache, presence, purse } = sitting
  const { room, products, isEnded, rights, hasContext, readRoom, refreshWatchContext } = useRoom(
    entry,
    sitting,
  )
  const playback = usePlayback(roomId, playUrlCache, loadRoom)
  const screen = usePublicScreen(room, api, rights, (message) => giving.showBroadcast(message))
  const giving = useGiving(roomId, purse, rights, screen.showOwnGift)
  const following = useFollowing(room, api, rights)
  const seat = useGuestSeat(roomId, isVisible)
  const { touchPresence, leavePresence } = usePresenceHeartbeat({
    session: presence,
    roomId,
    isActive: () => isVisible.value && !isEnded.value,
    onOnlineCount: (count) => (room.value.viewerCount = count),
  })
  const loading = ref(false)
  const takeTicket = useTicket()

  const readContextAndComments = () => refreshWatchContext().then(screen.readLatest)

  async function loadRoom(): Promise<void> {
    if (!roomId) return playback.close('缺少直播间编号')
    const isValid = takeTicket()
    const isCurrent = () => isValid() && !isEnded.value
    loading.value = true
    playback.state.errorText = ''
    try {
      await readRoom(isValid)
      if (isValid()) onLoaded(room.value)
      if (!isCurrent()) return
      void readContextAndComments()
      void following.read()
      purse.preload()
      await playback.open(isCurrent)
      if (!isCurrent()) return
      touchPresence()
      screen.listen()
      if (getAccessToken()) void api.reportCircleChannelClick(room.value.circleId)
    } catch (error) {
      if (isCurrent()) playback.close(failureText(error, '直播间加载失败，请重试'))
    } finally {
      if (isValid()) loading.value = false
    }
  }

  function reconnect(): void {
    playback.rest()
    playback.state.retryCount = 0
    void loadRoom()
  }

  async function pollRoom(): Promise<void> {
    if (!roomId || isEnded.value) return
    const isValid = poll.capture()
    const isCurrent = () => isValid() && !isEnded.value
    try {
      await readRoom(isValid)
    } catch (error) {
      if (isCurrent() && isClosed(error) && playback.isPlayable()) onShutOut()
      return
    }
    if (!isCurrent()) return
    if (!hasContext()) await readContextAndComments()
    else if (!screen.isListening()) void screen.readLatest() // as for a visitor, who cannot enter the chat group
    await seat.checkInvitation()
    if (isCurrent()) await playback.checkStreamMode(isCurrent)
  }
  const poll = usePolling(pollRoom, pollPause)

  function suspend(): void {
    takeTicket()
    loading.value = false
    playback.rest()
    leavePresence()
  }

  function resume(): void {
    if (isEnded.value) return
    if (giving.state.isSheetOpen) void purse.read() // coins may have been bought meanwhile
    if (!playback.isPlayable()) return void loadRoom()
    void refreshWatchContext()
    void following.read()
    purse.preload()
    touchPresence()
    screen.listen()
  }

  watch(isVisible, (isShown) => (isShown ? resume() : suspend()), { flush: 'sync' })
  watch(isEnded, () => {
    playback.close()
    seat.resetGuestMic()
    leavePresence()
  })
  watch(isVisible, (isShown) => (isShown ? giving.effects.resume() : giving.effects.pause()))
  watch(
    () => (isEnded.value ? 'ended' : playback.state.errorText && 'unavailable'),
    (reason) => (reason ? giving.effects.closeRoom(reason) : giving.effects.reopenRoom()),
  )
  void loadRoom()

  function notePlaying(): void {
    playback.notePlaying()
    touchPresence()
  }

  return {
    room,
    products,
    isEnded,
    loading,
    rights,
    playback,
    screen,
    giving,
    following,
    seat,
    reconnect,
    notePlaying,
  }
}
