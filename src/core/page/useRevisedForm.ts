import { reactive, toRaw, watch } from 'vue'
import { useAccountChange } from '@/core/session/useAccountChange'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

const copy = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value))

/**
 * The form of a record that the server has. The fields that the person has changed are kept on the device until they are
 * saved; all others follow the server. `secrets` never reach the device.
 *
 *     const { form, begin, markSaved } = useRevisedForm(() => 'draft:shop', blank)
 *     begin(toForm(await fetchShop()))
 */
export function useRevisedForm<Form extends object>(
  getKey: () => string,
  blank: Form,
  secrets: (keyof Form)[] = [],
) {
  const form = reactive(copy(blank)) as Form
  let saved: Form | undefined

  const listOpenFields = (of: Form) =>
    (Object.entries(of) as [keyof Form, unknown][]).filter(([name]) => !secrets.includes(name))

  const listChanges = (before: Form) =>
    listOpenFields(toRaw(form)).filter(
      ([name, value]) => JSON.stringify(value) !== JSON.stringify(before[name]),
    )

  function keepChanges() {
    if (!saved) return
    const changes = listChanges(saved)
    if (changes.length) writeStorage(getKey(), Object.fromEntries(changes))
    else removeStorage(getKey())
  }
  watch(form, keepChanges)

  useAccountChange(() => {
    saved = undefined
    Object.assign(form, copy(blank))
  })

  return {
    form,
    /** Shows the record as it is now, with what was changed here and not saved. */
    begin(loaded: Form = blank): void {
      const changes = saved ? Object.fromEntries(listChanges(saved)) : readStorage(getKey())
      saved = copy(loaded)
      Object.assign(form, Object.fromEntries(listOpenFields(copy(loaded))), changes)
    },
    /** A copy to send, which later typing does not change. */
    snapshot: (): Form => copy(form),
    /** What was typed while `sent` was on its way is still kept. */
    markSaved(sent: Form): void {
      saved = sent
      keepChanges()
    },
  }
}
