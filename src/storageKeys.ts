import { addStorageKeys, type StorageKeys } from './core/session/storageKeys'

// A session can end before any page of an area has been opened, so these tables are there from the start.
const tables = import.meta.glob<StorageKeys>(['./*/**/storageKeys.ts', '!./core/**'], {
  import: 'storageKeys',
  eager: true,
})

for (const table of Object.values(tables)) addStorageKeys(table)
