import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { setSecureStore } from '@/platform/secureStore'
import { readStorage, storage } from '@/platform/storage'
import {
  clearSession,
  getAccessToken,
  getAccountRevision,
  getCurrentUser,
  getRefreshToken,
  getSessionRevision,
  notifySessionChange,
  onSessionChange,
  setAccessToken,
  setRefreshToken,
  setSessionTokens,
  storeCurrentUser,
} from './session'

beforeEach(() => clearSession())

/** By how much the work raises the session's revision and the account's. */
function countRevisions(work: () => void): [number, number] {
  const before = [getSessionRevision(), getAccountRevision()]
  work()
  return [getSessionRevision() - before[0], getAccountRevision() - before[1]]
}

test.each<[string, () => void, [number, number]]>([
  ['the same token', () => setAccessToken('a'), [0, 0]],
  ['another token', () => setAccessToken('b'), [1, 0]],
  ['renewed tokens', () => setSessionTokens('a', ''), [1, 0]],
  ['the same person', () => storeCurrentUser({ id: '1', nickname: '子平' }), [1, 0]],
  ['another person', () => storeCurrentUser({ id: '2' }), [1, 1]],
  ['nobody', () => storeCurrentUser(null), [0, 0]],
  ['the end of the session', () => clearSession(), [1, 1]],
])('%s raises the revisions as callers rely on it', (_, work, raised) => {
  setSessionTokens('a', 'refresh')
  storeCurrentUser({ id: '1' })
  expect(countRevisions(work)).toEqual(raised)
})

test('an empty refresh token leaves the old one in use', () => {
  setRefreshToken('old')
  setSessionTokens('new', '')
  expect([getAccessToken(), getRefreshToken()]).toEqual(['new', 'old'])
})

test('what identifies the person elsewhere is not kept on the device', () => {
  storeCurrentUser({ id: '1', phone: '13800000000', accessToken: 'secret' })
  expect(readStorage('userInfo')).toEqual({ id: '1' })

  storage.set('userInfo', { id: '1', token: 'of an older version' })
  expect(getCurrentUser()).toEqual({ id: '1' })
  expect(readStorage('userInfo')).toEqual({ id: '1' })
})

test('a full device lets somebody sign in, and does not go on naming the person before', () => {
  setSessionTokens('old', 'old')
  storeCurrentUser({ id: '1' })
  vi.spyOn(storage, 'set').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  setSessionTokens('new', 'next')
  storeCurrentUser({ id: '2', phone: '13800000000' })
  expect([getAccessToken(), getRefreshToken(), getCurrentUser()]).toEqual(['new', 'next', { id: '2' }])
  expect(storage.keys()).toEqual([])
  clearSession()
  expect([getAccessToken(), getRefreshToken(), getCurrentUser()]).toEqual(['', '', null])
})

test('a keystore of the device keeps the tokens out of the storage', () => {
  const secrets = new Map<string, unknown>()
  setSecureStore({
    get: (key) => secrets.get(key),
    set: (key, value) => void secrets.set(key, value),
    remove: (key) => void secrets.delete(key),
  })
  onTestFinished(() => setSecureStore(storage))

  setSessionTokens('access', 'refresh')
  expect([getAccessToken(), getRefreshToken(), storage.keys()]).toEqual(['access', 'refresh', []])
  clearSession()
  expect(secrets.size).toBe(0)
})

test('the end of the session takes what belongs to it, and nothing else', () => {
  const scoped = ['auth_token', 'draft:article', 'vexo:bazi-history', 'live_replay_pos_7']
  const kept = ['apple_iap_guest_auth_v1', 'coin-recharge-return-v1']
  for (const key of [...scoped, ...kept, 'login:redirect']) storage.set(key, 'x')

  clearSession({ preserveLoginRedirect: true })
  expect(storage.keys().sort()).toEqual([...kept, 'login:redirect'])

  clearSession()
  expect(storage.keys().sort()).toEqual(kept)
})

test('every listener hears of a change, after it has happened', () => {
  const heard = vi.fn()
  const stopFirst = onSessionChange(() => {
    heard(getSessionRevision())
    throw new Error('of a listener')
  })
  const stopSecond = onSessionChange(heard)
  notifySessionChange()
  expect(heard.mock.calls).toEqual([[getSessionRevision()], []])
  stopFirst()
  stopSecond()
  notifySessionChange()
  expect(heard).toHaveBeenCalledTimes(2)
})
