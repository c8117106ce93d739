import { roomAddress } from '@/content/live/roomAddress'
import { getOpenPages, tryPage } from '@/core/navigation/navigation'
import { usePageId } from '@/platform/pageStack/hooks'

/**
 * For a page whose link may be older than the room's state: the first time that it learns it, the right page takes its
 * place. What changes later, before the person's eyes, is the page's own to show.
 */
export function useRoomDoor() {
  const pageId = usePageId()
  let isThrough = false

  return async (roomId: string, status: string): Promise<void> => {
    const onTop = getOpenPages().at(-1)
    if (isThrough || onTop?.id !== pageId) return
    isThrough = true
    const address = roomAddress(roomId, status)
    if (!address.startsWith(`/${onTop.path}?`)) await tryPage(address, { replace: true }).catch(() => false)
  }
}
