import { onScopeDispose, watch } from 'vue'
import { getCurrentUserId } from '@/core/session/session'
import { getChatSdkClient } from '@/im/service/chatSdkClient'
import type { SdkMessage } from '@/platform/chat/chatService'
import { createTurns } from '@/platform/turns'

interface Stay {
  groupId: string
}

/** Of all open pages, which share one connection: the last to leave a group quits it. */
const stays = new Set<Stay>()
/** Joining and quitting never overtake each other. */
const turns = createTurns()

/** Hears the chat group of one live room at a time, until the page closes. */
export function useRoomGroup(onBatch: (messages: SdkMessage[]) => void) {
  const chat = getChatSdkClient()
  let stay: Stay | undefined
  let isOpen = true

  function leave(): void {
    if (!stay) return
    const { groupId } = stay
    stays.delete(stay)
    stay = undefined
    void turns.take(async () => {
      if (![...stays].some((other) => other.groupId === groupId)) await chat.quitGroup(groupId)
    })
  }

  /** Never fails: when the chat cannot be reached, no group counts as joined. A visitor has no chat. */
  async function join(groupId: string): Promise<void> {
    if (!isOpen || !groupId || groupId === stay?.groupId || !getCurrentUserId()) return
    leave()
    const mine = { groupId }
    stay = mine
    stays.add(mine)
    await turns
      .take(async () => {
        if (stay === mine) await chat.joinGroup(groupId)
      })
      .catch(() => stay === mine && leave())
  }

  // Signed out of the chat, as by a sign-in elsewhere, one is in no group any more.
  watch(chat.isLoggedIn, (isLoggedIn) => isLoggedIn || leave())

  chat.onMessage((messages) => {
    const ofRoom = messages.filter(
      ({ conversationType, to }) => conversationType === 'GROUP' && to === stay?.groupId,
    )
    if (ofRoom.length) onBatch(ofRoom)
  })
  onScopeDispose(() => {
    isOpen = false
    leave()
  })
  return { join, leave, isJoined: () => Boolean(stay) }
}
