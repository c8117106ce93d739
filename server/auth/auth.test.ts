import { app } from '@server/app'
import { expireAccessTokens, readerId } from '@server/base/accounts'
import { expect, onTestFinished, test, vi } from 'vitest'

async function call(method: string, path: string, body?: unknown, token = '') {
  const headers = { Authorization: token && `Bearer ${token}` }
  const response = await app.request(`/api/v1${path}`, { method, headers, body: JSON.stringify(body) })
  const { data } = await response.json()
  return { status: response.status, data }
}

test('an access token expires, its refresh token works once, and a short while for a lost answer', async () => {
  const { data: first } = await call('POST', '/auth/login/phone', {
    phone: '13800000001',
    password: 'modeng123',
  })
  expect((await call('GET', '/auth/me', undefined, first.accessToken)).data).toMatchObject({ id: readerId })
  expireAccessTokens()
  expect((await call('GET', '/auth/me', undefined, first.accessToken)).status).toBe(401)

  const { data: second } = await call('POST', '/auth/refresh', { refreshToken: first.refreshToken })
  expect((await call('GET', '/auth/me', undefined, second.accessToken)).status).toBe(200)
  expect((await call('POST', '/auth/refresh', { refreshToken: first.refreshToken })).data).toEqual(second)
  vi.setSystemTime(Date.now() + 3 * 60_000)
  onTestFinished(() => void vi.useRealTimers())
  expect((await call('POST', '/auth/refresh', { refreshToken: first.refreshToken })).status).toBe(401)
  expect((await call('POST', '/auth/refresh', {})).status).toBe(401)
  expect((await call('GET', '/auth/me')).status).toBe(401)
})

test('a handoff code signs in once', async () => {
  const codes = [1, 2].map(() => call('POST', '/auth/handoff/exchange', { code: 'try-me-once' }))
  expect((await Promise.all(codes)).map(({ status }) => status)).toEqual([200, 401])
})

test('people change their own profile, and only what is theirs to change', async () => {
  const { data: session } = await call('POST', '/auth/login/phone', {
    phone: '13800000001',
    password: 'modeng123',
  })
  const changes = { id: 'x', bio: '新的一句', identityVerified: true }
  const { data: user } = await call('PUT', '/users/profile', changes, session.accessToken)
  expect(user).toMatchObject({ id: readerId, bio: '新的一句', identityVerified: false })
  expect(user).not.toHaveProperty('password')
  const nonsense = { nickname: null, interestCategories: '诗词书画' }
  expect((await call('PUT', '/users/profile', nonsense, session.accessToken)).status).toBe(400)
})
