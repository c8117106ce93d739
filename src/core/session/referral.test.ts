import { expect, test, vi } from 'vitest'
import { readStorage, writeStorage } from '@/platform/storage'
import {
  addReferralParam,
  buildContentPath,
  captureReferrer,
  captureReferrerOf,
  getStoredReferrer,
  resolveStationNavTarget,
  stationNavigationKey,
} from './referral'
import { clearSession, storeCurrentUser, suspendSession } from './session'

test.each([
  [{ ref: 'abc' }, undefined],
  [{ ref: 'a'.repeat(65) }, undefined],
  [{ ref: 'abcd', s: 'station' }, 'abcd'],
  [{ ref: '', s: 'station' }, undefined],
  [{ s: 'a'.repeat(64) }, 'a'.repeat(64)],
  [undefined, undefined],
])('%j is credited to %s', (query, referrer) => {
  captureReferrer(query)
  expect(getStoredReferrer()).toBe(referrer)
})

test('a referrer counts for seven days, to the last moment', () => {
  vi.useFakeTimers()
  captureReferrerOf('/pkg-course/detail/index?id=1&s=%E7%AB%99%E7%82%B9%E4%B8%80%E5%8F%B7#top')
  vi.advanceTimersByTime(7 * 86_400_000)
  expect(getStoredReferrer()).toBe('站点一号')
  vi.advanceTimersByTime(1)
  expect(getStoredReferrer()).toBeUndefined()
  expect(readStorage('temp_referrer')).toBeTruthy()
  vi.useRealTimers()
})

test('a shared link names its sharer, unless it names somebody already', () => {
  expect(addReferralParam('/pages/x')).toBe('/pages/x')
  storeCurrentUser({ id: 42 })
  expect(addReferralParam('/pages/x')).toBe('/pages/x?ref=42')
  expect(addReferralParam('/pages/x?id=1')).toBe('/pages/x?id=1&ref=42')
  expect(addReferralParam('/pages/x?id=1&ref=7')).toBe('/pages/x?id=1&ref=7')
})

test('after a visit to a station two tabs lead back into it', () => {
  const targets = () => ['home', 'paipan', 'discover'].map((tab) => resolveStationNavTarget(tab, 'default'))
  expect(targets()).toEqual(['default', 'default', 'default'])
  writeStorage(stationNavigationKey, { code: 'A&B', id: '9', expires: Date.now() + 1000 })
  expect(targets()).toEqual([
    '/pkg-operator/station-home/index?code=A%26B',
    '/pages/paipan/index?target=station&stationId=9',
    'default',
  ])
  writeStorage(stationNavigationKey, { code: 'A&B', id: '9', expires: Date.now() })
  expect(targets()).toEqual(['default', 'default', 'default'])
})

test.each([
  ['ebook', '易/经', '/classics/%E6%98%93%2F%E7%BB%8F'],
  ['live_room', '3', '/live/3'],
  ['course', '', ''],
  ['course', '..', ''],
  ['toString', '3', ''],
])('%s %s opens at "%s"', (type, id, address) => {
  expect(buildContentPath(type, id)).toBe(address)
})

test('a referrer outlives the change of sessions that a sign-in is, and goes at a sign-out', () => {
  captureReferrer({ ref: 'XILING' })
  suspendSession()
  expect(getStoredReferrer()).toBe('XILING')
  clearSession()
  expect(getStoredReferrer()).toBeUndefined()
})
