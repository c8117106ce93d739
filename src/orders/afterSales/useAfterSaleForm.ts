import { computed, ref } from 'vue'
import { useUploads } from '@/content/uploads/useUploads'
import { type ActionOptions, useAction } from '@/core/page/useAction'
import { useLeaveSoon } from '@/core/page/useLeaveSoon'
import { useStoredForm } from '@/core/page/useStoredForm'
import { toast, toastSuccess } from '@/platform/dialogs'
import { removeStorage } from '@/platform/storage'

interface Sending extends Pick<ActionOptions, 'fallback'> {
  /** Marks the fields that are wrong, and answers the first error: its field may be out of sight. */
  check(): string | undefined
  send(): Promise<unknown>
  done: string
  /** Where the person goes on once they have read that. */
  leave(): void
}

/**
 * What the forms for a refund, an exchange and a dispute share. They are kept on the device as they are filled in, wait
 * for their pictures, and are sent once. Only an order's buyer ever sees its form, so the order is all that a draft
 * needs for a name.
 */
export function useAfterSaleForm<Form extends { images: string[] }>(
  kind: string,
  orderId: string,
  blank: Form,
) {
  const key = `draft:${kind}:${orderId}`
  const form = useStoredForm(key, blank)
  const uploads = useUploads()
  const isSent = ref(false)
  const { busy, run } = useAction()
  const leaveSoon = useLeaveSoon()

  async function submit({ check, send, done, fallback, leave }: Sending): Promise<void> {
    if (busy.value) return
    if (isSent.value) return leave()
    const error = uploads.obstacle ?? check()
    if (error) return toast(error)
    await run(
      async () => {
        await send()
        isSent.value = true
        removeStorage(key)
        void toastSuccess(done)
        await leaveSoon(leave, 1200)
      },
      { fallback },
    )
  }

  return { form, uploads, isSending: computed(() => Boolean(busy.value)), submit }
}
