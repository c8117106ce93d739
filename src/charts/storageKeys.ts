import { joinListsBy } from '@/core/session/joinValues'
import type { StorageKeys } from '@/core/session/storageKeys'
import { joinNotes } from './notes/chartNotes'

/** The other keys of the tools begin with "vexo:" too, and are work without being named. */
export const storageKeys: StorageKeys = {
  'vexo:bazi-notes:*': joinNotes,
  // A record that has been read is never one with another of the same birth.
  'vexo:bazi-history': joinListsBy(({ name, gender, year, month, day, hour, minute, hasReadings, serverId }) =>
    [name, gender, year, month, day, hour, minute, hasReadings && serverId].join(),
  ),
}
