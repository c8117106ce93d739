import { type Ref, ref } from 'vue'
import { useAction } from '@/core/page/useAction'
import { useTicket } from '@/core/page/useTicket'
import { getAccessToken } from '@/core/session/session'
import type { WatchedRoom } from '@/live/service/watchRecords'
import type { Rights } from '@/live/watch/room/rights'
import type { Sitting } from '@/live/watch/sitting'

export function useFollowing(room: Ref<WatchedRoom>, api: Sitting['api'], rights: Rights) {
  const isFollowing = ref(false)
  const takeTicket = useTicket()
  const { busy, run } = useAction()

  async function read(): Promise<void> {
    const { hostId } = room.value
    if (!hostId || !getAccessToken() || busy.value) return
    const isValid = takeTicket()
    const answer = await api.isFollowingHost(hostId).catch(() => isFollowing.value)
    if (isValid()) isFollowing.value = answer
  }

  async function toggleFollow(): Promise<void> {
    const { hostId } = room.value
    if (!hostId || busy.value) return
    takeTicket() // what is being read is older than this
    const wasFollowing = isFollowing.value
    isFollowing.value = !wasFollowing
    const send = wasFollowing ? api.unfollowHost : api.followHost
    // In some rooms only followers may speak.
    if (await run(() => send(hostId), { fallback: '关注操作失败' })) rights.refresh()
    else isFollowing.value = wasFollowing
  }

  return { isFollowing, read, toggleFollow }
}
