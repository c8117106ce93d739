import { roomAddress } from '@/content/live/roomAddress'
import { getOpenPages, tryPage } from '@/core/navigation/navigation'
import { usePageId } from '@/platform/pageStack/hooks'

/** For a page whose link may be older than the room's state: where the room is elsewhere now, that page takes its place. */
export function useRoomDoor() {
  const pageId = usePageId()

  return async (roomId: string, status: string): Promise<void> => {
    const onTop = getOpenPages().at(-1)
    const address = roomAddress(roomId, status)
    if (onTop?.id === pageId && !address.startsWith(`/${onTop.path}?`))
      await tryPage(address, { replace: true }).catch(() => false)
  }
}
