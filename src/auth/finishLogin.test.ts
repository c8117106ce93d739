import { refuseNext } from '@server/app'
import { addAccount, findAccount, readerId, startSession } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { clearSession, getCurrentUser, setAccessToken, storeCurrentUser } from '@/core/session/session'
import { readStorage, writeStorage } from '@/platform/storage'
import { visit } from '@/testing/visit'
import { finishLogin, sanitizeLoginRedirect } from './finishLogin'

test.each([
  ['/pages/paipan/index?target=account', '/pages/paipan/index?target=account'],
  ['/mall?from=login', '/pkg-mall/home/index?from=login'],
  ['/courses/42', '/pkg-course/detail/index?id=42'],
  ['/search?q=%E6%98%93', '/pkg-search/search/index?q=%E6%98%93'],
  ['/login', ''],
  ['/pkg-auth/welcome/index', ''],
  ['/pkg-auth/guest-account-link/index?source=a-b', '/pkg-auth/guest-account-link/index?source=a-b'],
  ['/pkg-nowhere/index', ''],
  ['//evil.example/pages/index/index', ''],
  ['https://evil.example', ''],
  ['/\\evil.example', ''],
  ['/pages/index/index#top', ''],
  ['/pages/index/index?a=b c', ''],
  ['/pages/index/index?a=b\t', ''],
  ['/pages/../pages/index/index', ''],
  ['/pages%2Findex/index', ''],
  [undefined, ''],
])('after the sign-in %s leads to "%s"', (target, page) => {
  expect(sanitizeLoginRedirect(target)).toBe(page)
  expect(sanitizeLoginRedirect(`${target}${'x'.repeat(2048)}`)).toBe('')
})

function signIn(userId: string, known: object = {}) {
  setAccessToken(startSession(userId).accessToken)
  storeCurrentUser({ id: userId, ...known })
}

test('people go back to where they were, new ones by way of the welcome page', async () => {
  await visit('/pkg-auth/login/index')
  writeStorage('login:redirect', '/circles/101')
  signIn(readerId, { interestCategories: ['书法'] })
  await finishLogin()
  await expect.poll(currentPagePath).toBe('/pkg-circle/circles/detail?id=101')
  expect(readStorage('login:redirect')).toBeNull()

  signIn(addAccount({ phone: '13900000001' }).id) // the server knows that this one is new
  writeStorage('login:redirect', '/circles/101')
  await finishLogin()
  await expect.poll(currentPagePath).toBe('/pkg-auth/welcome/index')
  expect(readStorage('login:redirect')).toBe('/circles/101')
})

test('what the server knows of the interests is kept, and nobody waits for it when it fails', async () => {
  await visit('/pkg-auth/login/index')
  signIn(readerId)
  await finishLogin()
  expect(getCurrentUser()?.interestCategories).toEqual(findAccount(readerId)?.interestCategories)
  await expect.poll(currentPagePath).toBe('/pages/index/index')

  clearSession()
  signIn(readerId)
  refuseNext('GET /auth/me', new Refusal('服务繁忙'))
  writeStorage('login:redirect', '/circles/101')
  await finishLogin()
  await screen.findByText('兴趣设置暂不可用，可稍后在个人资料中设置')
  await expect.poll(currentPagePath).toBe('/pkg-circle/circles/detail?id=101')
})

test('whoever signs out meanwhile is led nowhere', async () => {
  await visit('/pages/discover/index')
  signIn(readerId)
  const finished = finishLogin()
  clearSession()
  await finished
  expect(currentPagePath()).toBe('/pages/discover/index')
})
