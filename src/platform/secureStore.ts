import { storage } from './storage'

export interface SecureStore {
  get(key: string): unknown
  /** Throws when the value cannot be kept. */
  set(key: string, value: unknown): void
  remove(key: string): void
}

let device: SecureStore = storage

/** Lets a native shell put its keystore here. A browser has none, so there the secrets lie in the storage. */
export function setSecureStore(keystore: SecureStore): void {
  device = keystore
}

/** Holds tokens and credentials. They are read and written only here, and never logged, shown or reported. */
export const secureStore: SecureStore = {
  get: (key) => device.get(key),
  set: (key, value) => device.set(key, value),
  remove: (key) => device.remove(key),
}
