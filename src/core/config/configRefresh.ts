import { wait } from '@/core/page/wait'
import { getJsonSilent } from '@/core/server/requestClient'
import { createSingleFlight } from '@/core/server/singleFlight'
import { onSessionChange } from '@/core/session/session'
import { alert } from '@/platform/dialogs'
import { storage, writeStorage } from '@/platform/storage'
import {
  adoptClientConfig,
  buildClientConfigCacheKey,
  clientConfigRef,
  closeStaleClientConfig,
  getClientConfig,
  getClientConfigKeyInUse,
  isClientConfigFresh,
  loadCachedClientConfig,
  setClientConfigExpiryHook,
} from './clientConfig'
import { type ClientConfigSnapshot, validateClientConfig } from './clientConfigAnswer'

const clientConfigFetch = createSingleFlight<ClientConfigSnapshot>()
let isInForeground = false

export function setClientConfigForeground(inForeground: boolean): void {
  isInForeground = inForeground
}

/** Asks the server what the app may offer, unless that is known and not forced. Never rejects. */
export async function refreshClientConfig(force = false): Promise<ClientConfigSnapshot> {
  loadCachedClientConfig()
  if (!force && isClientConfigFresh()) return clientConfigRef.value
  const key = getClientConfigKeyInUse()
  return clientConfigFetch(key, () => fetchClientConfig(key))
}

/** The first pause is none: an answer is also dropped when the session has changed under it. */
const retryPauses = [0, 500, 1500]
const patienceMs = 10_000

/**
 * For whoever is about to refuse something: waits for an answer that counts, and asks again when one fails or was meant for
 * the session before. Resolves without one too, when the server keeps failing: only then does what was open close.
 */
export async function awaitClientConfig(): Promise<void> {
  const deadline = Date.now() + patienceMs
  await refreshClientConfig()
  for (const pause of retryPauses) {
    if (isClientConfigFresh() || Date.now() > deadline) break
    await wait(pause)
    await refreshClientConfig()
  }
  closeStaleClientConfig()
}

async function fetchClientConfig(key: string): Promise<ClientConfigSnapshot> {
  const isCurrent = () => key === buildClientConfigCacheKey()
  try {
    const answer = await getJsonSilent('/config/client')
    const snapshot = isCurrent() ? validateClientConfig(answer) : undefined
    if (snapshot) {
      const fetchedAt = Date.now()
      adoptClientConfig(snapshot, fetchedAt)
      writeStorage(key, { fetchedAt, snapshot })
    }
  } catch {
    // The old one counts on until `awaitClientConfig` gives up.
  }
  return clientConfigRef.value
}

setClientConfigExpiryHook(() => {
  if (!isInForeground) return // it is asked for when the app is looked at again
  void (isClientConfigFresh() ? refreshClientConfig(true) : awaitClientConfig())
})

// The new tokens and the new user are in place only when the step that changes them is through.
onSessionChange(() => queueMicrotask(() => void refreshClientConfig(true)))

/** Says once for each revision that the server is being worked on. */
export function showMaintenanceNotice({ maintenance, revision } = getClientConfig()): void {
  if (!maintenance.enabled) return
  const key = `${buildClientConfigCacheKey()}:maintenance`
  try {
    if (storage.get(key) === revision) return
    storage.set(key, revision)
  } catch {
    return
  }
  void alert({
    title: '系统维护提示',
    message: '系统正在进行维护，部分功能可能暂时不可用。已完成的订单和个人权益不会受到影响，请稍后重试。',
    confirmText: '我知道了',
  })
}
