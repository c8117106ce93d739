import { newestPackage } from '@server/core/system'
import { beforeEach, expect, test, vi } from 'vitest'
import { confirm, toast } from '@/platform/dialogs'
import { provideNativeExtensions } from '@/platform/native/extensions'
import { createFakePackageUpdater } from '@/platform/native/fakePackageUpdater'
import { openUrl } from '@/platform/openUrl'
import { writeStorage } from '@/platform/storage'
import { setAppInfo, setPlatform } from '@/platform/system'
import { beginAppActivity } from './appActivity'
import { autoUpdateEnabledKey, checkAppVersion, formatChangelog, setAppForeground } from './packageUpdate'

vi.mock('@/platform/dialogs')
vi.mock('@/platform/openUrl')

const minutes = 60_000
let start = Date.now()

beforeEach(() => {
  vi.clearAllMocks()
  start += 60 * minutes // the check remembers when it ran last
  vi.useFakeTimers({ now: start })
  setAppInfo({ versionName: '2.8.3', versionCode: '283' })
  setPlatform('ios')
  return () => {
    vi.useRealTimers()
    vi.restoreAllMocks()
  }
})

const titles = () =>
  vi
    .mocked(confirm)
    .mock.calls.splice(0)
    .map(([question]) => question.title)

test('a declined version is not offered again, a newer build of it is', async () => {
  vi.mocked(confirm).mockResolvedValue(false)
  await checkAppVersion()
  expect(titles()).toEqual(['发现新版本 2.9.0'])
  for (const buildNumber of ['290', '291']) {
    newestPackage.records.buildNumber = buildNumber
    vi.advanceTimersByTime(5 * minutes)
    await checkAppVersion()
  }
  expect(titles()).toEqual(['发现新版本 2.9.0'])
  vi.advanceTimersByTime(5 * minutes - 1)
  newestPackage.records.buildNumber = '292'
  await checkAppVersion()
  expect(titles()).toEqual([])
})

test('a forced version cannot be declined, and is asked for again soon', async () => {
  newestPackage.records.forceUpdate = true
  vi.mocked(confirm).mockResolvedValueOnce(false).mockResolvedValue(true)
  await checkAppVersion()
  expect(titles()).toEqual(['必须升级至 2.9.0', '必须升级至 2.9.0'])
  expect(openUrl).toHaveBeenCalledWith('https://download.example.com/modeng-290.apk', expect.any(Function))

  newestPackage.records.downloadUrl = 'http://download.example.com/modeng.apk'
  vi.advanceTimersByTime(11_000)
  await checkAppVersion()
  expect(toast).toHaveBeenCalledWith('下载地址未正确配置，请联系客服')

  newestPackage.records.buildNumber = '283'
  vi.advanceTimersByTime(11_000)
  await checkAppVersion()
  newestPackage.records.buildNumber = '290'
  vi.advanceTimersByTime(11_000)
  titles()
  await checkAppVersion()
  expect(titles()).toEqual([])
})

test('on Android the updater fetches the package by itself, and knows when it must wait', async () => {
  setPlatform('android')
  const updater = createFakePackageUpdater(async () => newestPackage.records)
  provideNativeExtensions({ 'cn.vexo.resource.ApkUpdateRuntime': updater.runtime })
  vi.mocked(confirm).mockResolvedValue(true)

  const check = checkAppVersion()
  await vi.advanceTimersByTimeAsync(8000)
  await check
  expect(updater.state.update.state).toBe('STAGED')
  expect(titles()).toEqual([])

  const end = beginAppActivity('payment')
  setAppForeground(false)
  await vi.advanceTimersByTimeAsync(0)
  expect(updater.state.lifecycle).toEqual({ foreground: false, busy: true, enabled: true })
  end()
  await vi.advanceTimersByTimeAsync(0)
  expect(updater.state.lifecycle.busy).toBe(false)

  writeStorage(autoUpdateEnabledKey, false)
  vi.advanceTimersByTime(5 * minutes)
  await checkAppVersion()
  expect(titles()).toEqual(['发现新版本 2.9.0'])
  expect(updater.state.confirmations).toBe(1)
  expect(openUrl).not.toHaveBeenCalled()
})

test('a long changelog is cut', () => {
  expect(formatChangelog({ version: '1', changelog: ` ${'新'.repeat(240)} ` })).toBe('新'.repeat(240))
  expect(formatChangelog({ version: '1', changelog: '新'.repeat(241) })).toBe(`${'新'.repeat(237)}...`)
})
