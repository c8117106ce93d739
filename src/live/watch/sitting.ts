import { type Ref, ref } from 'vue'
import { getPlayUrl, type LivePlayUrl } from '@/content/live/getPlayUrl'
import { useRoomDoor } from '@/live/browse/useRoomDoor'
import { createLiveApi } from '@/live/service/liveApi'
import { onPageHide, onPageShow } from '@/platform/pageStack/hooks'
import { useGiftPurse } from './gifts/useGiftPurse'
import { createPresenceSession } from './presence'

/** Where the rooms' pictures come from. Those of the neighbours are fetched ahead, so that a swipe plays at once. */
function createPlayUrlCache() {
  const known = new Map<string, LivePlayUrl>()

  async function fetchAnew(roomId: string, silent = false): Promise<LivePlayUrl> {
    const playUrl = await getPlayUrl(roomId, { silent })
    known.set(roomId, playUrl)
    return playUrl
  }

  return {
    fetchAnew,
    get: async (roomId: string) => known.get(roomId) ?? fetchAnew(roomId),
    forget: (roomId: string) => void known.delete(roomId),
    prefetch(roomId: string): void {
      if (!known.has(roomId)) fetchAnew(roomId, true).catch(() => {})
    },
  }
}

function usePageVisible(): Readonly<Ref<boolean>> {
  const isVisible = ref(true)
  onPageShow(() => (isVisible.value = true))
  onPageHide(() => (isVisible.value = false))
  return isVisible
}

/** For the room that the link names. Of the others, and of an end that comes later, the page tells itself. */
function useFirstDoor() {
  const passDoor = useRoomDoor()
  let isThrough = false
  return async (roomId: string, status: string): Promise<void> => {
    if (isThrough) return
    isThrough = true
    await passDoor(roomId, status)
  }
}

/**
 * The little that outlasts a swipe. All else belongs to one room's `RoomView` and goes with it, so that a late answer has
 * no way into the next room.
 */
export const useSitting = () => ({
  isVisible: usePageVisible(),
  api: createLiveApi(),
  passDoor: useFirstDoor(),
  playUrlCache: createPlayUrlCache(),
  presence: createPresenceSession(),
  purse: useGiftPurse(),
})

export type Sitting = ReturnType<typeof useSitting>
