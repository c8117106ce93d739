import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { brandConfig } from '@server/core/config'
import { afterEach, expect, test, vi } from 'vitest'
import { BrandConfig, loadBrandConfig } from './brandConfig'
import { defaultServiceEmail } from './buildSettings'

afterEach(() => vi.useRealTimers())

test('the server renames the brand, but cannot take its name away', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const load = async (answer: Record<string, unknown>) => {
    brandConfig.records = answer
    vi.setSystemTime(Date.now() + 30_000)
    await loadBrandConfig()
  }
  const before = { ...BrandConfig }
  refuseNext('GET /system/public/brand-config', new Refusal('服务器忙', 500, 500))
  await loadBrandConfig()
  expect(BrandConfig).toEqual(before)

  await load({ siteName: '新墨灯', companyName: '某公司', serviceEmail: ' me@modeng.example ', other: 'x' })
  expect(BrandConfig).toMatchObject({
    name: '新墨灯',
    companyName: '某公司',
    serviceEmail: 'me@modeng.example',
  })
  await load({ siteName: '', companyName: '', serviceEmail: ' ', primaryColor: 5 })
  expect(BrandConfig).toMatchObject({
    name: '新墨灯',
    companyName: '',
    serviceEmail: defaultServiceEmail,
    primaryColor: '#c41e3a',
  })
  expect(BrandConfig).not.toHaveProperty('other')
})

test('an answer is good for half a minute, and a load under way for everybody', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.setSystemTime(Date.now() + 3_600_000)
  const fetch = vi.spyOn(globalThis, 'fetch')
  await Promise.all([loadBrandConfig(), loadBrandConfig()])
  await loadBrandConfig()
  expect(fetch).toHaveBeenCalledTimes(1)
})
