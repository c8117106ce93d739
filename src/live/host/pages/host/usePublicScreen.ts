import { computed, onScopeDispose, shallowRef, watch } from 'vue'
import type { CommentRow } from '@/live/room/commentRow'
import { readGroupMessage } from '@/live/room/groupMessages'
import { useRoomGroup } from '@/live/room/useRoomGroup'
import type { DanmakuEntry, LiveConsoleData } from '@/live/service/studioRecords'
import type { SdkMessage } from '@/platform/chat/chatService'

const [fromServer, fromChat, shown] = [20, 30, 4]
/** By then the server's own list has it. */
const chatRowLife = 30_000

type Said = Pick<DanmakuEntry, 'userId' | 'user' | 'content' | 'isVip'>

/** The same words of the same person are one row, in the place of the first: the server and the chat both tell of them. */
function toRows(said: Said[]): CommentRow[] {
  const byKey = new Map(said.map((one) => [`${one.userId || one.user}:${one.content}`, one]))
  return [...byKey]
    .slice(-shown)
    .map(([id, { user, content, isVip }]) => ({ id, userName: user, content, type: isVip ? 'gift' : 'text' }))
}

/** The last comments and gifts, from the room's data and, sooner, from its chat group. */
export function usePublicScreen(getRoom: () => LiveConsoleData | undefined) {
  const heard = shallowRef<Said[]>([])
  const timers = new Set<ReturnType<typeof setTimeout>>()

  function hear(messages: SdkMessage[]) {
    const batch = messages.flatMap((message): Said[] => {
      const { content, isGift = false } = readGroupMessage(message) ?? {}
      return content ? [{ userId: message.from, user: message.nick || '观众', content, isVip: isGift }] : []
    })
    heard.value = [...heard.value, ...batch].slice(-fromChat)
    const timer = setTimeout(() => {
      timers.delete(timer)
      heard.value = heard.value.filter((one) => !batch.includes(one))
    }, chatRowLife)
    timers.add(timer)
  }

  const group = useRoomGroup(hear)
  // Each group is tried once: without the chat, the server's list still moves.
  watch(
    () => getRoom()?.imGroupId ?? '',
    (groupId) => (groupId ? group.join(groupId) : group.leave()),
  )
  onScopeDispose(() => timers.forEach(clearTimeout))

  return computed(() => toRows([...(getRoom()?.danmaku.slice(-fromServer) ?? []), ...heard.value]))
}
