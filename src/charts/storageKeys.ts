import { joinListsBy } from '@/core/session/joinValues'
import type { StorageKeys } from '@/core/session/storageKeys'
import { joinNotes } from './notes/chartNotes'

const baziCastKeys = [
  ...['name', 'gender', 'year', 'month', 'day', 'hour', 'minute', 'city', 'district'],
  ...['trueSolar', 'earlyZi', 'dst', 'convertToBeijing'],
]

/** The other keys of the tools begin with "vexo:" too, and are work without being named. */
export const storageKeys: StorageKeys = {
  'vexo:bazi-notes:*': joinNotes,
  // Another place or option is another chart, to which the server's record and its readings do not belong.
  'vexo:bazi-history': joinListsBy((record) => baziCastKeys.map((key) => record[key] || '').join()),
}
