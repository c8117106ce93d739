import { computed, reactive, ref, watch } from 'vue'
import { type ActionOptions, useAction } from '@/core/page/useAction'
import { useTicket } from '@/core/page/useTicket'
import { wait } from '@/core/page/wait'
import { toast, toastSuccess } from '@/platform/dialogs'
import { onPageHide, onPageShow } from '@/platform/pageStack/hooks'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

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
  const form = reactive(blank) as Form
  const isUploading = ref(false)
  const isSent = ref(false)
  const { busy, run } = useAction()
  const takeTicket = useTicket()

  // Also when the page comes back: signing in again brings the drafts back that were put aside.
  const restore = () => void Object.assign(form, readStorage(key))
  restore()
  onPageShow(restore)
  watch(form, () => isSent.value || writeStorage(key, form))
  onPageHide(takeTicket)

  async function submit({ check, send, done, fallback, leave }: Sending): Promise<void> {
    if (busy.value) return
    if (isSent.value) return leave()
    if (isUploading.value) return toast('请等待图片上传完成')
    const error = check()
    if (error) return toast(error)
    const isHere = takeTicket()
    await run(
      async () => {
        await send()
        isSent.value = true
        removeStorage(key)
        void toastSuccess(done)
        await wait(1200) // time to read it
        if (isHere()) leave()
      },
      { fallback },
    )
  }

  return { form, isUploading, isSending: computed(() => Boolean(busy.value)), submit }
}
