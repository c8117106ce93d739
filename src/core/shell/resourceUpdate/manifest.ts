import { isRecord } from '@/core/server/isRecord'

/** Describes a release of the app's pages and scripts. */
export interface WebResourceManifest {
  schemaVersion: number
  releaseId: string
  productId: string
  applicationId: string
  platform: string
  channelId: string
  packageName: string
  runtimeAppId: string
  resourceVersion: number
  minNativeBuild: number
  maxNativeBuild: number
  nativeFingerprint: string
  downloadUrl: string
  byteLength: number
  sha256: string
  /** The trust key that signed the manifest. */
  keyId: string
  issuedAt: string
  expiresAt: string
  changeType: string
}

export interface WebResourceUpdate {
  manifest: WebResourceManifest
  signature: string
}

/** In the order in which they are signed. */
export const resourceManifestFields = [
  'applicationId',
  'byteLength',
  'changeType',
  'channelId',
  'downloadUrl',
  'expiresAt',
  'issuedAt',
  'keyId',
  'maxNativeBuild',
  'minNativeBuild',
  'nativeFingerprint',
  'packageName',
  'platform',
  'productId',
  'releaseId',
  'resourceVersion',
  'runtimeAppId',
  'schemaVersion',
  'sha256',
] as const satisfies (keyof WebResourceManifest)[]

const maxBytes = 100 * 1024 * 1024
const maxLifetime = 7 * 86_400_000
const clockTolerance = 60_000

const namePattern = /^[a-z][a-z0-9-]{1,47}$/
const digestPattern = /^[0-9a-f]{64}$/
const isoDatePattern = /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}(:\d{2}(\.\d+)?)?(Z|[+-]\d{2}:?\d{2})$/
const localHostPattern =
  /^(127\.|10\.|192\.168\.|169\.254\.|0\.|172\.(1[6-9]|2\d|3[01])\.)|^localhost$|:|\.local$/

const matches = (pattern: RegExp, ...values: unknown[]) =>
  values.every((value) => typeof value === 'string' && pattern.test(value))

const parseDate = (value: unknown) => (matches(isoDatePattern, value) ? Date.parse(value as string) : NaN)

function isPublicAddress(address: string): boolean {
  try {
    const { username, password, hostname } = new URL(address)
    return !username && !password && !address.includes('#') && !localHostPattern.test(hostname)
  } catch {
    return false
  }
}

/** Throws the first rule that the manifest breaks, taken by itself. */
export function assertManifest(value: unknown): asserts value is WebResourceManifest {
  if (!isRecord(value)) throw new Error('资源清单格式错误')
  const manifest = value as unknown as WebResourceManifest
  if (Object.keys(manifest).sort().join() !== resourceManifestFields.join())
    throw new Error('资源清单字段不完整或含未许可字段')

  const { schemaVersion, platform, changeType } = manifest
  if (schemaVersion !== 1 || platform !== 'android' || changeType !== 'web-resources')
    throw new Error('当前资源更新仅接受 Android 兼容页面资源')

  const { productId, applicationId, channelId, keyId } = manifest
  if (!matches(namePattern, productId, applicationId, channelId, keyId)) throw new Error('资源清单标识非法')

  const { releaseId, runtimeAppId, packageName } = manifest
  if (!matches(/^[\w.-]{1,100}$/, releaseId, runtimeAppId) || !matches(/^[\w.-]{1,160}$/, packageName))
    throw new Error('资源清单应用身份非法')

  const { resourceVersion, minNativeBuild, maxNativeBuild, byteLength } = manifest
  const isCount = (number: unknown) => Number.isSafeInteger(number) && (number as number) > 0
  if (![resourceVersion, minNativeBuild, maxNativeBuild, byteLength].every(isCount))
    throw new Error('资源清单数值非法')
  if (maxNativeBuild < minNativeBuild || byteLength > maxBytes) throw new Error('资源清单兼容范围或大小非法')

  if (!matches(digestPattern, manifest.sha256, manifest.nativeFingerprint))
    throw new Error('资源清单哈希非法')

  const issued = parseDate(manifest.issuedAt)
  const expires = parseDate(manifest.expiresAt)
  const now = Date.now()
  const isTimely =
    issued <= now + clockTolerance && expires > now && expires > issued && expires <= issued + maxLifetime
  if (!isTimely) throw new Error('资源清单已过期或时间范围非法')

  if (!matches(/^https:\/\//, manifest.downloadUrl)) throw new Error('资源下载必须使用 HTTPS')
  if (!isPublicAddress(manifest.downloadUrl)) throw new Error('资源下载地址非法')
}

/** The text that the signature covers. */
export const canonicalManifest = (manifest: WebResourceManifest): string =>
  JSON.stringify(Object.fromEntries(resourceManifestFields.map((name) => [name, manifest[name]])))
