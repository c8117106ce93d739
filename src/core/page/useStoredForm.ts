import { effectScope, onScopeDispose, reactive, watch } from 'vue'
import { getAccountRevision } from '@/core/session/session'
import { useAccountChange } from '@/core/session/useAccountChange'
import { onPageShow } from '@/platform/pageStack/hooks'
import { readStorage, writeStorage } from '@/platform/storage'

/** The fields of a form, kept on the device as they are filled in; `useStoredText` says how, and does it for one text. */
export function useStoredForm<Form extends object>(key: string, blank: Form): Form {
  const form = reactive(structuredClone(blank)) as Form
  let isRestoring = false

  function restore(base?: Form) {
    isRestoring = true // only what the person enters is written: a blank form must not cover a draft that was put aside
    Object.assign(form, base, readStorage(key))
    isRestoring = false
  }

  restore()
  onPageShow(() => restore())
  useAccountChange(() => restore(structuredClone(blank)))

  // The writing outlives the page: a form that is emptied by a late answer must not come back and be sent once more.
  let leftBy: number | undefined
  onScopeDispose(() => (leftBy = getAccountRevision()))
  const mayWrite = () => !isRestoring && (leftBy === undefined || leftBy === getAccountRevision())
  effectScope(true).run(() => watch(form, () => mayWrite() && writeStorage(key, form), { flush: 'sync' }))
  return form
}
