import { shallowRef } from 'vue'
import { isRecord } from '@/core/server/isRecord'
import { getAccessToken, getAccountRevision, getCurrentUser, onSessionChange } from '@/core/session/session'
import { readStorage } from '@/platform/storage'
import { buildClientIdentity } from './buildSettings'
import {
  builtinClientConfig,
  type ClientConfigSnapshot,
  clientEnvironment,
  defaultFeatureFlags,
  thisBuild,
  validateClientConfig,
} from './clientConfigAnswer'

const maxCopyAge = 7 * 24 * 60 * 60 * 1000

/** The next configuration is asked for this long before the old one runs out. In milliseconds. */
const headStart = 10_000

/**
 * The last configuration that the server sent, for this account only; read it with `getClientConfig`. Its features and
 * operations close when it has run out and the server does not give the next one.
 */
export const clientConfigRef = shallowRef(builtinClientConfig())

/** 0 while there is only the built-in configuration. */
let clientConfigFetchedAt = 0
let keyInUse = buildClientConfigCacheKey()
let accountInUse = getAccountRevision()
let expiryTimer: ReturnType<typeof setTimeout> | undefined
let onExpiry = () => {}

/** What belongs to another key changes nothing any more. */
export const getClientConfigKeyInUse = () => keyInUse

/** Called shortly before the configuration runs out, and again when it has. */
export function setClientConfigExpiryHook(hook: () => void): void {
  onExpiry = hook
}

/** Where the configuration of this build and sign-in is kept. */
export function buildClientConfigCacheKey(): string {
  const user = getAccessToken()
    ? `user:${encodeURIComponent(getCurrentUser()?.id ?? 'pending')}:${getAccountRevision()}`
    : 'anonymous'
  return `client:remote-config:v2:${clientEnvironment}:${buildClientIdentity()}:${user}`
}

export const isClientConfigFresh = () => clientConfigFetchedAt > 0 && Date.now() < getExpiry()

const getExpiry = () => clientConfigFetchedAt + clientConfigRef.value.cacheTtlSeconds * 1000

/** The same with everything off that the server can switch off. */
const closeConfig = (snapshot: ClientConfigSnapshot): ClientConfigSnapshot => ({
  ...snapshot,
  features: mapValues(snapshot.features, (name) => defaultFeatureFlags[name] ?? false),
  operations: mapValues(snapshot.operations, () => 'UNOPENED' as const),
})

const mapValues = <T>(record: object, map: (name: string) => T): Record<string, T> =>
  Object.fromEntries(Object.keys(record).map((name) => [name, map(name)]))

export function getClientConfig(): ClientConfigSnapshot {
  loadCachedClientConfig()
  return clientConfigRef.value
}

/** For when the server has been asked in vain. */
export function closeStaleClientConfig(): void {
  if (!isClientConfigFresh()) clientConfigRef.value = closeConfig(clientConfigRef.value)
}

/** The fallback is for flags that the app does not know of itself. */
export function isFeatureEnabled(name: string, fallback = false): boolean {
  const { features } = getClientConfig()
  return Object.hasOwn(features, name) ? features[name] : fallback
}

/** Takes up the copy on the device, when there is one and nothing newer. */
export function loadCachedClientConfig(): void {
  if (buildClientConfigCacheKey() !== keyInUse) resetClientConfig()
  if (clientConfigFetchedAt > 0) return
  const copy = readCopy()
  if (copy) adoptClientConfig(copy.snapshot, copy.fetchedAt)
}

function readCopy(): { snapshot: ClientConfigSnapshot; fetchedAt: number } | undefined {
  try {
    const stored = readStorage(keyInUse)
    const copy = typeof stored === 'string' ? JSON.parse(stored) : stored
    if (!isRecord(copy) || !Number.isFinite(copy.fetchedAt)) return
    const fetchedAt = Number(copy.fetchedAt)
    // Its scope was checked when it came, and is part of the key that it lies under.
    const snapshot = validateClientConfig(copy.snapshot, { ...thisBuild, clientKey: '' })
    const age = Date.now() - fetchedAt // below 0 after the device's clock was put right
    return snapshot && age >= 0 && age <= maxCopyAge ? { snapshot, fetchedAt } : undefined
  } catch {
    return
  }
}

export function adoptClientConfig(snapshot: ClientConfigSnapshot, fetchedAt: number): void {
  clientConfigRef.value = snapshot
  clientConfigFetchedAt = fetchedAt
  closeStaleClientConfig() // a copy from an earlier visit counts only for its words
  scheduleConfigExpiry()
}

function scheduleConfigExpiry(): void {
  clearTimeout(expiryTimer)
  const timeLeft = getExpiry() - Date.now()
  if (timeLeft <= 0) return
  const askEarly = () => {
    expiryTimer = setTimeout(onExpiry, Math.min(timeLeft, headStart))
    onExpiry()
  }
  expiryTimer = setTimeout(askEarly, Math.max(0, timeLeft - headStart))
}

export function resetClientConfig(): void {
  clearTimeout(expiryTimer)
  keyInUse = buildClientConfigCacheKey()
  accountInUse = getAccountRevision()
  clientConfigFetchedAt = 0
  clientConfigRef.value = builtinClientConfig()
}

// A renewed token or a changed profile is still the same person, who keeps the features until the next answer.
onSessionChange(() => {
  if (accountInUse !== getAccountRevision() || keyInUse !== buildClientConfigCacheKey()) resetClientConfig()
})
