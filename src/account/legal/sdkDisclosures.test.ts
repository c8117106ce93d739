import { expect, test } from 'vitest'
import { provideNativeExtensions } from '@/platform/native/extensions'
import { installFakeRtc } from '@/platform/native/fakeRtc'
import { listSdkDisclosures } from './sdkDisclosures'

test('only an SDK that the app carries is disclosed, in the version that it carries', () => {
  expect(listSdkDisclosures({ vue: '3.5.0' })).toEqual([])
  expect(listSdkDisclosures({ '@tencentcloud/chat': '3.6.6' })).toMatchObject([
    { id: 'tencent-im', version: '3.6.6' },
  ])

  installFakeRtc()
  expect(listSdkDisclosures({})).toMatchObject([{ id: 'tencent-trtc' }])
  provideNativeExtensions({})
})
