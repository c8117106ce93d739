import type { ResourceRuntimeBridge } from '@/platform/native/resourceRuntime'
import { assertManifest, canonicalManifest, type WebResourceUpdate } from './manifest'

/** Takes an offered release as far as the native runtime, which switches to it when the app next starts. */
export class ResourceUpdateManager {
  private isRunning = false

  constructor(
    private readonly bridge: ResourceRuntimeBridge,
    private readonly isStillOffered: (releaseId: string) => Promise<boolean>,
  ) {}

  /** Rejects with the first rule that the release breaks. */
  async validate({ manifest, signature }: WebResourceUpdate): Promise<void> {
    assertManifest(manifest)
    const [identity, contract] = await Promise.all([this.bridge.identity(), this.bridge.recoveryContract()])
    const { beforeScripts, atomicSwitch, verifiedBuild } = contract
    if (beforeScripts !== true || atomicSwitch !== true || verifiedBuild !== identity.nativeFingerprint)
      throw new Error('未验证原生启动前恢复，禁止资源更新')

    const isForThisApp =
      manifest.applicationId === identity.applicationId &&
      manifest.productId === identity.productId &&
      manifest.platform === identity.platform &&
      manifest.channelId === identity.channelId &&
      manifest.packageName === identity.packageName &&
      manifest.runtimeAppId === identity.runtimeAppId &&
      manifest.nativeFingerprint === identity.nativeFingerprint
    if (!isForThisApp) throw new Error('资源包与安装渠道或原生基座不匹配')

    const isCompatible =
      identity.nativeBuild >= manifest.minNativeBuild &&
      identity.nativeBuild <= manifest.maxNativeBuild &&
      manifest.resourceVersion > identity.resourceVersion
    if (!isCompatible) throw new Error('资源包不兼容或版本不递增')

    const isSigned = await this.bridge.verifySignature(canonicalManifest(manifest), signature, manifest.keyId)
    if (isSigned !== true) throw new Error('资源包签名不可信')
    if (!(await this.isStillOffered(manifest.releaseId))) throw new Error('资源包已停发或退出灰度')
  }

  async downloadAndStage(update: WebResourceUpdate): Promise<void> {
    if (this.isRunning) return
    this.isRunning = true
    let file: string | undefined
    try {
      await this.validate(update)
      const { downloadUrl, byteLength, releaseId, sha256 } = update.manifest
      file = await this.bridge.downloadToTemporary(downloadUrl, byteLength, releaseId)
      if ((await this.bridge.verifyFile(file, sha256, byteLength)) !== true)
        throw new Error('资源包被篡改或下载不完整')
      await this.validate(update) // the download may have taken long
      await this.bridge.stageAtomically(file)
      await this.bridge.writeJournal()
    } finally {
      if (file) await this.bridge.discardTemporary(file).catch(() => {})
      this.isRunning = false
    }
  }

  /** False when there is nothing to switch to, or when it may not happen now. */
  async queueForNextColdLaunch(): Promise<boolean> {
    if (this.isRunning) return false
    this.isRunning = true
    try {
      const journal = await this.bridge.readJournal()
      if (journal?.state !== 'STAGED') return false
      const release = journal.release as WebResourceUpdate
      await this.validate(release)
      const { sha256, byteLength } = release.manifest
      if ((await this.bridge.verifyFile(journal.localPath, sha256, byteLength)) !== true) return false
      if ((await this.bridge.criticalActivities()).length) return false
      await this.bridge.queueForNextColdLaunch()
      return true
    } finally {
      this.isRunning = false
    }
  }
}
