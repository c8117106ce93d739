import { effectScope, onScopeDispose, reactive, watch } from 'vue'
import { getAccountRevision } from '@/core/session/session'
import { useAccountChange } from '@/core/session/useAccountChange'
import { onPageShow } from '@/platform/pageStack/hooks'
import { readStorage, writeStorage } from '@/platform/storage'
import { storageChangedElsewhere } from '@/platform/storageEvents'
import { createUuid } from '@/platform/uuid'

/**
 * The fields of a form, kept on the device as they are filled in; `useStoredText` says how, and does it for one text.
 * Tabs share the draft. By its `requestId`, if it has one, the server knows a form that is sent again.
 */
export function useStoredForm<Form extends object>(key: string, blank: Form): Form {
  const form = reactive(structuredClone(blank)) as Form
  let isRestoring = false
  let isKept = false
  const isStored = () => readStorage(key) !== null

  /** Only what the person enters is written: a blank form must not cover a draft that was put aside. */
  function restore(base?: object) {
    isRestoring = true
    Object.assign(form, base, readStorage(key))
    isRestoring = false
    isKept = isStored()
  }

  /** Another tab has sent the draft or given it up. What is typed here stays, but must not change what came of that one. */
  function partFromDraft() {
    if (isKept && !isStored() && 'requestId' in form) restore({ requestId: createUuid() })
  }

  restore()
  onPageShow(() => {
    partFromDraft()
    restore()
  })
  storageChangedElsewhere.on(partFromDraft)
  useAccountChange(() => restore(structuredClone(blank)))

  // The writing outlives the page: a form that is emptied by a late answer must not come back and be sent once more.
  let leftBy: number | undefined
  onScopeDispose(() => (leftBy = getAccountRevision()))
  const mayWrite = () => !isRestoring && (leftBy === undefined || leftBy === getAccountRevision())
  function write() {
    if (!mayWrite()) return
    writeStorage(key, form)
    isKept = isStored()
  }
  effectScope(true).run(() => watch(form, write, { flush: 'sync' }))
  return form
}
