import { callNativeClass, importResourceClass, type NativeClass } from './extensions'

export interface RuntimeIdentity {
  applicationId: string
  productId: string
  platform: string
  channelId: string
  packageName: string
  runtimeAppId: string
  nativeFingerprint: string
  /** The build of the installed package. */
  nativeBuild: number
  /** The version of the pages and scripts in use. */
  resourceVersion: number
  /** Empty when the package's own pages are in use. */
  activeReleaseId: string
}

export interface RecoveryContract {
  /** The runtime switches and recovers before any script starts. */
  beforeScripts: boolean
  atomicSwitch: boolean
  /** The native fingerprint for which this was verified. */
  verifiedBuild: string
}

export interface StagingJournal<Release = unknown> {
  state: 'STAGED' | 'PENDING_HEALTH'
  release: Release
  localPath: string
}

/** What the runtime does, by the name of the action: its arguments and its result. */
export interface ResourceActions {
  bindRuntime: [{ path: string }, unknown]
  session: [{ token: string }, unknown]
  busy: [{ activities: Record<string, true> }, unknown]
  replaceTrust: [{ keys: unknown }, unknown]
  identity: [undefined, RuntimeIdentity]
  recoveryContract: [undefined, RecoveryContract]
  verifySignature: [{ canonical: string; signature: string; keyId: string }, boolean]
  download: [{ url: string; bytes: number; releaseId: string }, string]
  verifyFile: [{ path: string; sha256: string; bytes: number }, boolean]
  stage: [{ path: string }, string]
  discard: [{ path: string }, unknown]
  journal: [undefined, StagingJournal | null]
  journalWritten: [undefined, boolean]
  critical: [undefined, string[]]
  activate: [undefined, boolean]
  healthy: [{ releaseId: string }, unknown]
  unhealthy: [undefined, unknown]
}

/** The way to the native runtime that replaces the app's pages and scripts. */
export class ResourceRuntimeBridge {
  private readonly runtime: NativeClass

  constructor() {
    const runtime = importResourceClass('cn.vexo.resource.ResourceRuntime')
    if (!runtime) throw new Error('当前完整包没有原生资源扩展')
    this.runtime = runtime
  }

  async call<Action extends keyof ResourceActions>(
    action: Action,
    values?: ResourceActions[Action][0],
  ): Promise<ResourceActions[Action][1]> {
    const { ok, value, message } = await callNativeClass(this.runtime, action, values ?? {})
    if (!ok) throw new Error(message || '原生资源操作失败')
    return value
  }

  bindRuntime = (path: string) => this.call('bindRuntime', { path })
  replaceTrust = (keys: unknown) => this.call('replaceTrust', { keys })
  identity = () => this.call('identity')
  recoveryContract = () => this.call('recoveryContract')
  verifySignature = (canonical: string, signature: string, keyId: string) =>
    this.call('verifySignature', { canonical, signature, keyId })
  downloadToTemporary = (url: string, bytes: number, releaseId: string) =>
    this.call('download', { url, bytes, releaseId })
  verifyFile = (path: string, sha256: string, bytes: number) =>
    this.call('verifyFile', { path, sha256, bytes })
  stageAtomically = (path: string) => this.call('stage', { path })
  discardTemporary = (path: string) => this.call('discard', { path })
  readJournal = () => this.call('journal')
  criticalActivities = () => this.call('critical')
  confirmHealthy = (releaseId: string) => this.call('healthy', { releaseId })

  async writeJournal(): Promise<void> {
    if ((await this.call('journalWritten')) !== true) throw new Error('原生暂存日志尚未持久化')
  }

  async queueForNextColdLaunch(): Promise<void> {
    if ((await this.call('activate')) !== true) throw new Error('关键业务期间不允许排队切换')
  }
}
