import { type ShallowRef, shallowRef, watch } from 'vue'
import { toast } from '@/platform/dialogs'

/** A picker's large table, fetched when the picker first opens. Without it the picker says why and closes again. */
export function useLazyTable<Table>(
  isOpen: () => boolean,
  load: () => Promise<Table>,
  close: () => void,
): Readonly<ShallowRef<Table | undefined>> {
  const table = shallowRef<Table>()
  watch(
    isOpen,
    async (open) => {
      if (!open || table.value) return
      try {
        table.value = await load()
      } catch {
        void toast('网络异常，请稍后重试')
        close()
      }
    },
    { immediate: true },
  )
  return table
}
