import { computed, ref, shallowRef } from 'vue'
import { useTicket } from '@/core/page/useTicket'
import { toWatchedRoom, type WatchContext, type WatchProduct } from '@/live/service/watchRecords'
import type { Sitting } from '@/live/watch/sitting'
import type { LivingRoomEntry } from '@/live/watch/watchApi'
import { createRights } from './rights'

/** What the server says of one room, and of the viewer in it. */
export function useRoom(entry: LivingRoomEntry, { api, passDoor }: Sitting) {
  const room = ref({ ...toWatchedRoom({}, entry.id), ...entry })
  const products = shallowRef<WatchProduct[]>([])
  const context = shallowRef<WatchContext>()
  const takeTicket = useTicket()

  /** For good: an older answer that is still on its way does not bring the live back. */
  const isEnded = computed(() => /^(ENDED|REPLAY)$/i.test(room.value.status))

  async function readRoom(isCurrent: () => boolean): Promise<void> {
    const answer = await api.getWatchRoom(entry.id)
    if (isCurrent()) await passDoor(entry.id, answer.room.status)
    if (!isCurrent() || isEnded.value) return
    room.value = { ...answer.room, likeCount: Math.max(answer.room.likeCount, room.value.likeCount) }
    products.value = answer.products
  }

  /** Never fails. */
  async function refreshWatchContext(): Promise<void> {
    const isValid = takeTicket()
    const answer = await api.getWatchContext(entry.id)
    if (!answer || !isValid() || isEnded.value) return
    context.value = answer
    room.value.viewerCount = answer.online.count
    room.value.visibility = answer.room.visibility || room.value.visibility
    room.value.status = answer.room.status || room.value.status
  }

  return {
    room,
    products,
    isEnded,
    hasContext: () => Boolean(context.value),
    rights: createRights(() => context.value, refreshWatchContext),
    readRoom,
    refreshWatchContext,
  }
}
