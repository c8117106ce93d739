import { refuseNext } from '@server/app'
import { practitionerId, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { expect, test, vi } from 'vitest'
import { confirm, toast } from '@/platform/dialogs'
import { readStorage, writeStorage } from '@/platform/storage'
import { signIn } from '@/testing/signIn'
import { exchangeHandoffCode, loadMissingUser, withoutHandoff } from './handoff'
import { getAccessToken, getCurrentUserId, getRefreshToken, setAccessToken } from './session'

vi.mock('@/platform/dialogs')

const agree = () => vi.mocked(confirm).mockResolvedValueOnce(true)

test('a code signs in, once and not before the person has agreed', async () => {
  await exchangeHandoffCode({ handoff: 'try-me-too' })
  expect(confirm).toHaveBeenLastCalledWith(
    expect.objectContaining({ message: expect.stringContaining('「沈砚秋」') }),
  )
  expect(getAccessToken()).toBe('')

  agree()
  await exchangeHandoffCode({ handoff: 'try-me-once' })
  const token = getAccessToken()
  expect(token && getRefreshToken()).toBeTruthy()
  expect(getCurrentUserId()).toBe(practitionerId)

  await exchangeHandoffCode({ handoff: 'try-me-once' })
  expect(getAccessToken()).toBe(token)
  expect(toast).toHaveBeenLastCalledWith('登录链接已失效，未切换账号')
})

test('who has signed in is asked again when the server did not tell', async () => {
  vi.mocked(confirm).mockImplementationOnce(async () => {
    refuseNext('GET /auth/me', new Refusal('服务繁忙'))
    return true
  })
  await exchangeHandoffCode({ handoff: 'try-me-once' })
  expect(getCurrentUserId()).toBe('')
  await loadMissingUser()
  expect(getCurrentUserId()).toBe(practitionerId)
})

test('whoever is signed in is asked before the account changes, and finds their drafts again', async () => {
  signIn(readerId)
  writeStorage('draft:post', 'kept')
  vi.mocked(confirm).mockResolvedValueOnce(false)
  await exchangeHandoffCode({ handoff: 'try-me-too' })
  expect([getCurrentUserId(), readStorage('draft:post')]).toEqual([readerId, 'kept'])

  vi.mocked(confirm).mockImplementationOnce(async () => {
    setAccessToken('renewed while they read the question')
    return true
  })
  await exchangeHandoffCode({ handoff: 'try-me-once' })
  expect([getCurrentUserId(), readStorage('draft:post')]).toEqual([practitionerId, null])
  signIn(readerId)
  expect(readStorage('draft:post')).toBe('kept')
})

test('a refusal, or a sign-in meanwhile, leaves the session alone', async () => {
  refuseNext('POST /auth/handoff/exchange', new Refusal('登录码已失效'))
  await exchangeHandoffCode({ handoff: 'try-me-once' })
  expect(getAccessToken()).toBe('')

  agree()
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
