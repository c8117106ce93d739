import { getStorageKind, listStoredKeys } from '@/core/session/storageKeys'
import { removeStorage, storage } from '@/platform/storage'

/** In KB; 0 when the device does not tell. */
export function measureStorage(): number {
  try {
    return storage.size()
  } catch {
    return 0
  }
}

export const formatStorageSize = (kilobytes: number): string =>
  kilobytes >= 1024 ? `${(kilobytes / 1024).toFixed(1)} MB` : `${Math.max(0, Math.round(kilobytes))} KB`

/** Removes only what can be fetched again, and answers how many KB that was. */
export function clearLocalCache(): number {
  const before = measureStorage()
  for (const key of listStoredKeys())
    if (['cache', 'sessionCache'].includes(getStorageKind(key))) removeStorage(key)
  return Math.max(0, before - measureStorage())
}
