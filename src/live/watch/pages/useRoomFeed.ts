import { computed, shallowRef } from 'vue'
import { useTicket } from '@/core/page/useTicket'
import type { WatchedRoom } from '@/live/service/watchRecords'
import { fetchLivingRooms, type LivingRoomEntry } from '@/live/watch/watchApi'

const beginAt = <Item>(ring: Item[], index: number) => [...ring.slice(index), ...ring.slice(0, index)]

/** The rooms on air as a ring that begins with the one that is shown: swiping on in either direction reaches them all. */
export function useRoomFeed(firstId: string, prefetch: (roomId: string) => void) {
  const feed = shallowRef<LivingRoomEntry[]>([
    { id: firstId, title: '', cover: '', hostName: '', hostAvatar: '' },
  ])
  const takeTicket = useTicket()
  let feedLoadedFor = ''

  /** Once for each room. One for its circle alone leads only to others of that circle. */
  async function loadRoomFeed(room: WatchedRoom): Promise<void> {
    const [shown] = feed.value
    if (feedLoadedFor === shown.id) return
    const isValid = takeTicket()
    const living = await fetchLivingRooms(room.visibility === 'CIRCLE_ONLY' ? room.circleId : '').catch(
      () => {},
    )
    if (!living || !isValid()) return
    feedLoadedFor = shown.id
    const place = living.findIndex(({ id }) => id === shown.id)
    const others = beginAt(living, place + 1).filter(({ id }) => id !== shown.id)
    feed.value = [living[place] ?? shown, ...others]
    for (const neighbour of new Set([others[0], others.at(-1)])) if (neighbour) prefetch(neighbour.id)
  }

  function switchRoom(step: 1 | -1, { isOver = false } = {}): void {
    const [left] = feed.value
    if (feed.value.length < 2) return
    takeTicket()
    feedLoadedFor = ''
    feed.value = beginAt(feed.value, step).filter((entry) => !isOver || entry !== left)
  }

  return {
    feed,
    current: computed(() => feed.value[0]),
    hasNext: computed(() => feed.value.length > 1),
    loadRoomFeed,
    switchRoom,
  }
}
