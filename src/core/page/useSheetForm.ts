import { computed, reactive, toRef } from 'vue'
import { removeStorage } from '@/platform/storage'
import { createUuid } from '@/platform/uuid'
import { useStoredForm } from './useStoredForm'

/**
 * The form of a sheet. What was typed outlives a reload and a new sign-in while the sheet is open. Once it is closed, the
 * page alone remembers it, for whoever opens the same again, until `finish` is called because it was sent. Its
 * `requestId` tells the server that a form is sent again after a lost answer.
 *
 *     const sheet = useSheetForm('draft:income', () => ({ service: '', amount: '' }))
 *     if (await run(() => send(sheet.form, sheet.requestId))) sheet.finish()
 *
 *     <button @click="sheet.open()">记一笔</button>
 *     <SheetForm v-model:show="sheet.isOpen"><input v-model="sheet.form.service"></SheetForm>
 */
export function useSheetForm<Form extends object>(key: string, createBlank: () => Form) {
  const state = useStoredForm(key, { isOpen: false, requestId: '', began: '', form: createBlank() })
  // A draft from before an update lacks the fields that came with it.
  if (state.isOpen) state.form = { ...createBlank(), ...state.form }

  function show(isOpen: boolean): void {
    state.isOpen = isOpen
    if (!isOpen) removeStorage(key)
  }

  return reactive({
    form: toRef(state, 'form'),
    requestId: toRef(state, 'requestId'),
    isOpen: computed({ get: () => state.isOpen, set: show }),
    open(given?: Partial<Form>): void {
      const fresh = { ...createBlank(), ...given }
      const began = JSON.stringify(fresh)
      if (began !== state.began) Object.assign(state, { requestId: createUuid(), began, form: fresh })
      show(true)
      if (JSON.stringify(state.form) === began) removeStorage(key) // a record that is only looked at stays off the device
    },
    /** Closes the sheet of a form that was sent: the next one begins anew. */
    finish(): void {
      state.began = ''
      show(false)
    },
  })
}
