import { joinListsBy } from '@/core/session/joinValues'
import type { StorageKeys } from '@/core/session/storageKeys'
import { joinNotes } from './notes/chartNotes'

/** The other keys of the tools begin with "vexo:" too, and are work without being named. */
export const storageKeys: StorageKeys = {
  'vexo:bazi-notes:*': joinNotes,
  'vexo:bazi-history': joinListsBy(({ name, gender, year, month, day, hour, minute }) =>
    [name, gender, year, month, day, hour, minute].join(),
  ),
}
