import { expect, test } from 'vitest'
import { getJson } from '@/core/server/requestClient'
import { provideNativeExtensions } from '@/platform/native/extensions'
import { createFakeResourceRuntime } from '@/platform/native/fakeResourceRuntime'
import { ResourceRuntimeBridge } from '@/platform/native/resourceRuntime'
import { ResourceUpdateManager } from './manager'
import {
  assertManifest,
  canonicalManifest,
  type WebResourceManifest,
  type WebResourceUpdate,
} from './manifest'

type Fake = ReturnType<typeof createFakeResourceRuntime>

async function offer() {
  const fake = createFakeResourceRuntime(async () => new TextEncoder().encode('not what was signed').buffer)
  provideNativeExtensions({ 'cn.vexo.resource.ResourceRuntime': fake.runtime })
  const { keys } = await getJson<{ keys: Fake['state']['trust'] }>('/system/wgt/trust/key')
  fake.state.trust = keys
  const { update } = await getJson<{ update: WebResourceUpdate }>('/system/resources/check?resourceVersion=0')
  return { fake, update }
}

const day = 86_400_000
const fromNow = (duration: number) => new Date(Date.now() + duration).toISOString()

test.each<[string, Partial<Record<keyof WebResourceManifest | 'extra', unknown>>]>([
  ['资源清单字段不完整或含未许可字段', { extra: 1 }],
  ['当前资源更新仅接受 Android 兼容页面资源', { platform: 'ios' }],
  ['资源清单标识非法', { keyId: 'Key' }],
  ['资源清单应用身份非法', { releaseId: 'a/b' }],
  ['资源清单数值非法', { resourceVersion: 1.5 }],
  ['资源清单兼容范围或大小非法', { byteLength: 104_857_601 }],
  ['资源清单兼容范围或大小非法', { maxNativeBuild: 1 }],
  ['资源清单哈希非法', { sha256: 'A'.repeat(64) }],
  ['资源清单已过期或时间范围非法', { issuedAt: fromNow(-day), expiresAt: fromNow(7 * day) }],
  ['资源清单已过期或时间范围非法', { issuedAt: fromNow(120_000) }],
  ['资源清单已过期或时间范围非法', { expiresAt: 'tomorrow' }],
  ['资源下载必须使用 HTTPS', { downloadUrl: 'http://example.com/a' }],
  ['资源下载地址非法', { downloadUrl: 'https://me@example.com/a' }],
  ['资源下载地址非法', { downloadUrl: 'https://172.16.0.1/a' }],
  ['资源下载地址非法', { downloadUrl: 'https://[::1]/a' }],
  ['资源下载地址非法', { downloadUrl: 'https://printer.local/a' }],
])('%s: %j', async (message, change) => {
  const { update } = await offer()
  expect(() => assertManifest({ ...update.manifest, ...change })).toThrow(message)
})

test('what lies just within the rules passes', async () => {
  const { update } = await offer()
  const change = { byteLength: 104_857_600, issuedAt: fromNow(30_000), downloadUrl: 'https://172.32.0.1/a' }
  expect(() => assertManifest({ ...update.manifest, ...change })).not.toThrow()
  expect(canonicalManifest(update.manifest)).toMatch(
    /^{"applicationId":"vexo","byteLength":\d+,"changeType":/,
  )
})

test.each<[string, (fake: Fake, update: WebResourceUpdate) => unknown]>([
  [
    '未验证原生启动前恢复，禁止资源更新',
    ({ actions }) => {
      actions.recoveryContract = () => ({ beforeScripts: true, atomicSwitch: true, verifiedBuild: 'another' })
    },
  ],
  ['资源包与安装渠道或原生基座不匹配', (_, { manifest }) => (manifest.packageName = 'another.app')],
  ['资源包不兼容或版本不递增', ({ state }) => (state.identity = { ...state.identity, resourceVersion: 284 })],
  ['资源包签名不可信', (_, { manifest }) => (manifest.resourceVersion = 999)],
  ['资源包被篡改或下载不完整', () => {}],
])('%s: nothing is staged and no file is left', async (message, change) => {
  const { fake, update } = await offer()
  change(fake, update)
  const manager = new ResourceUpdateManager(new ResourceRuntimeBridge(), async () => true)
  await expect(manager.downloadAndStage(update)).rejects.toThrow(message)
  expect([fake.state.journal, fake.state.files.size]).toEqual([null, 0])
})

test('a release that is taken back is not used', async () => {
  const { update } = await offer()
  const manager = new ResourceUpdateManager(new ResourceRuntimeBridge(), async () => false)
  await expect(manager.downloadAndStage(update)).rejects.toThrow('资源包已停发或退出灰度')
  expect(await manager.queueForNextColdLaunch()).toBe(false)
})
