import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { expect, test, vi } from 'vitest'
import { confirm } from '@/platform/dialogs'
import { writeStorage } from '@/platform/storage'
import { exchangeHandoffCode, withoutHandoff } from './handoff'
import { getAccessToken, getRefreshToken, setAccessToken } from './session'

vi.mock('@/platform/dialogs')

test('a code signs in, once', async () => {
  await exchangeHandoffCode({ handoff: 'try-me-once' })
  const token = getAccessToken()
  expect(token && getRefreshToken()).toBeTruthy()

  vi.mocked(confirm).mockResolvedValueOnce(true)
  await exchangeHandoffCode({ handoff: 'try-me-once' })
  expect(getAccessToken()).toBe(token)
})

test('whoever is signed in is asked before the account changes', async () => {
  setAccessToken('mine')
  writeStorage('draft:post', 'kept')
  vi.mocked(confirm).mockResolvedValueOnce(false)
  await exchangeHandoffCode({ handoff: 'try-me-once' })
  expect([getAccessToken(), localStorage.getItem('draft:post')]).toEqual(['mine', '"kept"'])

  vi.mocked(confirm).mockResolvedValueOnce(true)
  await exchangeHandoffCode({ handoff: 'try-me-once' })
  expect(getAccessToken()).not.toBe('mine')
  expect(localStorage.getItem('draft:post')).toBeNull()
})

test('a refusal, or a sign-in meanwhile, leaves the session alone', async () => {
  refuseNext('POST /auth/handoff/exchange', new Refusal('登录码已失效'))
  await exchangeHandoffCode({ handoff: 'try-me-once' })
  expect(getAccessToken()).toBe('')

  const late = exchangeHandoffCode({ handoff: 'try-me-once' })
  setAccessToken('signed in elsewhere')
  await late
  expect(getAccessToken()).toBe('signed in elsewhere')
})

test.each([
  ['/a?handoff=1', '/a'],
  ['/a?id=1&handoff=1&x=%E6%98%93', '/a?id=1&x=%E6%98%93'],
  ['/a?h%61ndoff=1&handoffs=2', '/a?handoffs=2'],
  ['/a', '/a'],
])('%s is opened as %s', (link, address) => {
  expect(withoutHandoff(link)).toBe(address)
})
