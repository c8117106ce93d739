import type { StorageKeys } from '@/core/session/storageKeys'

export const storageKeys: StorageKeys = {
  'classics_history_cleared_at:*': 'setting',
  'classics_heard:*': 'work',
  'classics_read:*': 'work',
}
