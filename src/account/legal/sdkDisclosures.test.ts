import { expect, test } from 'vitest'
import { listSdkDisclosures } from './sdkDisclosures'

test('only an SDK that the app carries is disclosed, in the version that it carries', () => {
  expect(listSdkDisclosures({ vue: '3.5.0' })).toEqual([])
  expect(listSdkDisclosures({ '@tencentcloud/chat': '3.6.6' })).toMatchObject([
    { id: 'tencent-im', version: '3.6.6' },
  ])
})
