import { readStorage, writeStorage } from '@/platform/storage'
import { type FakeActions, fakeNativeClass } from './fakeClass'
import type { ResourceActions, RuntimeIdentity, StagingJournal } from './resourceRuntime'

interface Release {
  manifest: { releaseId: string; resourceVersion: number }
  signature: string
}

interface TrustKey {
  keyId: string
  /** In base64, as SubjectPublicKeyInfo of the curve P-256. */
  publicKey: string
}

/** The package that the fake shell pretends to be. */
export const installedBase: RuntimeIdentity = {
  applicationId: 'vexo',
  productId: 'vexo',
  platform: 'android',
  channelId: 'official',
  packageName: 'cn.vexo.app',
  runtimeAppId: 'vexo-app',
  nativeFingerprint: '5f'.repeat(32),
  nativeBuild: 283,
  resourceVersion: 0,
  activeReleaseId: '',
}

const stateKey = 'native:resource-runtime'
const decodeBase64 = (text: string) => Uint8Array.from(atob(text), (character) => character.charCodeAt(0))

/**
 * Stands in for the native runtime: it really checks signatures and digests, and remembers across starts what was
 * staged. Making one is a cold launch, when a queued release comes into use.
 */
export function createFakeResourceRuntime(fetchPackage: (url: string) => Promise<ArrayBuffer>) {
  const saved = readStorage<{
    identity: RuntimeIdentity
    journal: StagingJournal<Release> | null
    isQueued: boolean
  }>(stateKey, { identity: installedBase, journal: null, isQueued: false })
  const state = {
    ...saved,
    token: '',
    activities: {} as Record<string, true>,
    trust: [] as TrustKey[],
    files: new Map<string, ArrayBuffer>(),
    /** The release whose signature was checked last, which the next staged file belongs to. */
    release: undefined as Release | undefined,
    reports: [] as string[],
  }
  const save = () => {
    const { identity, journal, isQueued } = state
    writeStorage(stateKey, { identity, journal, isQueued })
  }

  if (state.isQueued && state.journal) {
    const { releaseId, resourceVersion } = state.journal.release.manifest
    state.identity = { ...state.identity, activeReleaseId: releaseId, resourceVersion }
    state.journal.state = 'PENDING_HEALTH'
    state.isQueued = false
    save()
  }

  const actions: FakeActions<ResourceActions> = {
    bindRuntime: () => true,
    session: ({ token }) => {
      state.token = token
    },
    busy: ({ activities }) => {
      state.activities = activities
    },
    replaceTrust: ({ keys }) => {
      state.trust = keys as TrustKey[]
    },
    identity: () => state.identity,
    recoveryContract: () => ({
      beforeScripts: true,
      atomicSwitch: true,
      verifiedBuild: state.identity.nativeFingerprint,
    }),
    async verifySignature({ canonical, signature, keyId }) {
      const trusted = state.trust.find((key) => key.keyId === keyId)
      if (!trusted) return false
      const curve = { name: 'ECDSA', namedCurve: 'P-256' }
      const key = await crypto.subtle.importKey('spki', decodeBase64(trusted.publicKey), curve, false, [
        'verify',
      ])
      const isValid = await crypto.subtle.verify(
        { name: 'ECDSA', hash: 'SHA-256' },
        key,
        decodeBase64(signature),
        new TextEncoder().encode(canonical),
      )
      if (isValid) state.release = { manifest: JSON.parse(canonical), signature }
      return isValid
    },
    async download({ url, releaseId }) {
      const path = `/cache/${releaseId}`
      state.files.set(path, await fetchPackage(url))
      return path
    },
    async verifyFile({ path, sha256, bytes }) {
      const file = state.files.get(path)
      if (file?.byteLength !== bytes) return false
      const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', file))
      return [...digest].map((byte) => byte.toString(16).padStart(2, '0')).join('') === sha256
    },
    stage({ path }) {
      const localPath = path.replace('/cache/', '/staged/')
      state.files.set(localPath, state.files.get(path)!)
      state.journal = { state: 'STAGED', release: state.release!, localPath }
      save()
      return localPath
    },
    discard: ({ path }) => state.files.delete(path),
    journal: () => state.journal,
    journalWritten: () => state.journal !== null,
    critical: () => Object.keys(state.activities),
    activate() {
      state.isQueued = true
      save()
      return true
    },
    healthy: ({ releaseId }) => state.reports.push(`healthy ${releaseId}`),
    unhealthy: () => state.reports.push('unhealthy'),
  }
  return { state, actions, runtime: fakeNativeClass(actions) }
}
