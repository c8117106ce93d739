import { readStorage, removeStorage, storage, writeStorage } from '@/platform/storage'
import { asidePrefix, getJoin, getStorageKind, listStoredKeys } from './storageKeys'

const prefixOf = (userId: string) => `${asidePrefix}${encodeURIComponent(userId)}:`

const listWork = () => listStoredKeys().filter((key) => getStorageKind(key) === 'work')

const listAside = (userId: string) => listStoredKeys().filter((key) => key.startsWith(prefixOf(userId)))

/** The old key goes first, so that a nearly full device has room; what finds none all the same stays where it was. */
function move(from: string, to: string, join: (moved: unknown, there: unknown) => unknown): void {
  const moved = readStorage(from)
  const there = readStorage(to)
  removeStorage(from)
  if (moved === null) return
  try {
    storage.set(to, there === null ? moved : join(moved, there))
  } catch {
    writeStorage(from, moved)
  }
}

/** Takes what the person has made out of the sight of whoever uses the device next. */
export function putWorkAside(userId: string): void {
  for (const key of listWork())
    move(key, prefixOf(userId) + key, (newer, older) => getJoin(key)(older, newer))
}

/** Brings back what was put aside for this account, beside what a visitor has made since. */
export function giveWorkBack(userId: string): void {
  for (const asideKey of listAside(userId)) {
    const key = asideKey.slice(prefixOf(userId).length)
    move(asideKey, key, getJoin(key))
  }
}

/** What was put aside for other accounts stays. */
export function removeWork(userId: string): void {
  for (const key of [...listWork(), ...listAside(userId)]) removeStorage(key)
}
