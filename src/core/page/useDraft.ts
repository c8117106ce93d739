import { computed, ref } from 'vue'
import { useAction } from './useAction'

/**
 * What the person is writing. The field is empty as soon as it is sent, and gets the text back when that fails:
 *
 *     const { draft, isSending, submit } = useDraft((text) => chatApi.send(id, text), '发送失败，请重试')
 */
export function useDraft(send: (text: string) => Promise<unknown>, fallback?: string) {
  const draft = ref('')
  const { busy, run } = useAction()
  const isSending = computed(() => busy.value !== false)

  async function submit(): Promise<boolean> {
    const text = draft.value.trim()
    if (!text || isSending.value) return false
    draft.value = ''
    const isSent = await run(() => send(text), { fallback })
    if (!isSent) draft.value = [text, draft.value].filter(Boolean).join('\n') // what was written meanwhile stays too
    return isSent
  }
  return { draft, isSending, submit }
}
