import { computed, type Ref, ref, shallowRef, watch } from 'vue'
import { useAction } from '@/core/page/useAction'
import { getAccountRevision } from '@/core/session/session'
import { useAccountChange } from '@/core/session/useAccountChange'
import { type ChatDraft, keepChatDraft, readChatDraft } from '@/im/chatDrafts'
import type { ChatMessage } from '@/im/message'
import { onPageShow } from '@/platform/pageStack/hooks'

interface ChatFieldOptions {
  targetId: string
  messages: Ref<ChatMessage[]>
  /** Both add to `messages`. */
  catchUp(): Promise<void>
  send(text: string): Promise<void>
}

const joinLines = (...texts: string[]) => texts.filter(Boolean).join('\n')

/** Only whole lines are taken away: "好" is not the beginning of "好的". */
const withoutFirst = (text: string, first: string) =>
  `${text}\n`.startsWith(`${first}\n`) ? text.slice(first.length).trimStart() : text

/**
 * What is being written in a chat, sent exactly once. A text is in doubt from the moment it goes out until it is seen
 * among the messages. Both stay on the device, since a reload or a lost answer may come in between.
 */
export function useChatField({ targetId, messages, catchUp, send }: ChatFieldOptions) {
  const draft = ref('')
  /** Has left the field, and comes back to it unless it arrives. */
  const underWay = ref('')
  const inDoubt = shallowRef<ChatDraft['inDoubt']>()
  const { busy, run } = useAction()

  // Another tab, or this chat opened a second time, has the same draft.
  const readKept = () => JSON.stringify(readChatDraft(targetId))
  let lastKept = ''
  const isChangedElsewhere = () => readKept() !== lastKept

  function keep(): void {
    keepChatDraft(targetId, { text: joinLines(underWay.value, draft.value), inDoubt: inDoubt.value })
    lastKept = readKept()
  }

  function restore(): void {
    const kept = readChatDraft(targetId)
    draft.value = kept.text
    underWay.value = ''
    inDoubt.value = kept.inDoubt
    lastKept = readKept()
    dropArrived()
  }

  function dropArrived(): void {
    if (!inDoubt.value) return
    const { text, after } = inDoubt.value
    if (!messages.value.some((one) => one.isSelf && one.content === text && one.timestamp > after)) return
    const holder = underWay.value ? underWay : draft
    holder.value = withoutFirst(holder.value, text)
    inDoubt.value = undefined
  }

  async function deliver(isSameAccount: () => boolean): Promise<void> {
    if (inDoubt.value) await catchUp()
    const text = underWay.value
    if (!text || !isSameAccount()) return
    // A picture that was just sent has the device's time, which may be ahead of the server's.
    inDoubt.value = { text, after: messages.value.findLast(({ image }) => !image)?.timestamp ?? 0 }
    await send(text)
    if (!isSameAccount()) return
    underWay.value = ''
    inDoubt.value = undefined
  }

  async function submit(): Promise<void> {
    if (!draft.value.trim() || busy.value) return
    const account = getAccountRevision()
    const isSameAccount = () => account === getAccountRevision()
    underWay.value = draft.value.trim()
    draft.value = ''

    const tellUnlessArrived = (error: unknown) => {
      if (isSameAccount() && underWay.value) throw error
    }
    await run(() => deliver(isSameAccount).catch(tellUnlessArrived), { fallback: '发送失败，请重试' })
    // Somebody who was signed out meanwhile finds the text in their draft; it is not for the next person's field.
    if (!isSameAccount()) return
    draft.value = joinLines(underWay.value, draft.value)
    underWay.value = ''
    if (!isChangedElsewhere()) keep() // the page may have been left, and its watchers are gone
  }

  restore()
  watch([draft, underWay, inDoubt], keep)
  watch(messages, dropArrived, { flush: 'sync' })
  onPageShow(() => {
    if (!busy.value && isChangedElsewhere()) restore()
  })
  useAccountChange(restore, { orSignIn: true })

  return { draft, isSending: computed(() => Boolean(busy.value)), submit }
}
