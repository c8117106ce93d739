import { shallowRef } from 'vue'
import { useAccountChange } from '@/core/session/useAccountChange'
import { onPageShow } from '@/platform/pageStack/hooks'

/** Any of the stores in `records`. */
export interface RecordSource<Entry> {
  load(): Entry[]
  clear(): void
}

/** A record in a list: who or what was asked about, what came out, and when. */
export interface RecordLine {
  name: string
  result?: string
  note: string
}

/** What a tool has kept on the device, read again whenever it can have changed behind the page's back. */
export function useRecords<Entry>(load: () => Entry[]) {
  const records = shallowRef(load())

  function reload() {
    records.value = load()
  }
  onPageShow(reload)
  useAccountChange(reload)

  function change(edit: () => void) {
    edit()
    reload()
  }

  return { records, reload, change }
}
