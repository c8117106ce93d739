import { Refusal, success } from '@server/base/answers'
import { readBody } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { Hono } from 'hono'
import { isRecord } from '@/core/server/isRecord'
import { canonicalManifest, type WebResourceManifest } from '@/core/shell/resourceUpdate/manifest'
import { installedBase } from '@/platform/native/fakeResourceRuntime'

interface TrackedEvent {
  action: string
  payload: Record<string, unknown>
  path: string
  ts: number
}

/** What the app has told about its use, in the order of arrival. */
export const trackedBatches = keep((): { authorization?: string; events: TrackedEvent[] }[] => [])

/** The newest package in the stores. */
export const newestPackage = keep(() => ({
  version: '2.9.0',
  buildNumber: '290',
  forceUpdate: false,
  changelog: '新增节气日历，排盘记录可以分组，并修复了一些问题。',
  downloadUrl: 'https://download.example.com/modeng-290.apk',
  checksumSha256: 'c4'.repeat(32),
}))

const resourcePackage = new TextEncoder().encode('the pages and scripts of release 284')

/** The newest pages and scripts; null takes the release back. */
export const newestResources = keep((): { releaseId: string; resourceVersion: number } | null => ({
  releaseId: 'resources-284',
  resourceVersion: 284,
}))

const curve = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' }
const signingKeys = crypto.subtle.generateKey(curve, true, ['sign', 'verify'])
const keyId = 'release-key-1'
const hour = 3_600_000

async function describeRelease(release: { releaseId: string; resourceVersion: number }) {
  const digest = await crypto.subtle.digest('SHA-256', resourcePackage)
  const { applicationId, productId, platform, channelId, packageName, runtimeAppId, nativeFingerprint } =
    installedBase
  const manifest: WebResourceManifest = {
    ...release,
    schemaVersion: 1,
    changeType: 'web-resources',
    applicationId,
    productId,
    platform,
    channelId,
    packageName,
    runtimeAppId,
    nativeFingerprint,
    minNativeBuild: 280,
    maxNativeBuild: 299,
    downloadUrl: `https://download.example.com/system/resources/packages/${release.releaseId}`,
    byteLength: resourcePackage.byteLength,
    sha256: Buffer.from(digest).toString('hex'),
    keyId,
    issuedAt: new Date(Date.now() - hour).toISOString(),
    expiresAt: new Date(Date.now() + 24 * hour).toISOString(),
  }
  const text = new TextEncoder().encode(canonicalManifest(manifest))
  const signature = await crypto.subtle.sign(curve, (await signingKeys).privateKey, text)
  return { manifest, signature: Buffer.from(signature).toString('base64') }
}

export const routes = new Hono()

routes.post('/track/batch', async (c) => {
  const { events } = await readBody(c)
  if (!Array.isArray(events) || events.some((event) => !isRecord(event))) throw new Refusal('参数错误')
  trackedBatches.records.push({ authorization: c.req.header('Authorization'), events })
  return c.json(success())
})

routes.get('/system/version/check', (c) => {
  const latest = newestPackage.records
  const hasUpdate = Number(c.req.query('buildNumber') ?? 0) < Number(latest.buildNumber)
  return c.json(success({ hasUpdate, latest }))
})

routes.get('/system/wgt/trust/:clientKey', async (c) => {
  const publicKey = await crypto.subtle.exportKey('spki', (await signingKeys).publicKey)
  return c.json(success({ keys: [{ keyId, publicKey: Buffer.from(publicKey).toString('base64') }] }))
})

routes.get('/system/resources/check', async (c) => {
  const release = newestResources.records
  const isNewer = release && release.resourceVersion > Number(c.req.query('resourceVersion'))
  return c.json(success({ update: isNewer ? await describeRelease(release) : null }))
})

routes.get('/system/resources/packages/:releaseId', (c) => {
  if (c.req.param('releaseId') !== newestResources.records?.releaseId)
    throw new Refusal('资源不存在', 404, 404)
  return c.body(resourcePackage)
})
