import { app } from '@server/app'
import { expireAccessTokens, readerId, startSession } from '@server/base/accounts'
import { sentCode } from '@server/base/smsCodes'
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
  // Two hold this sign-in, and nobody knows which of them is the thief.
  expect((await call('POST', '/auth/refresh', { refreshToken: second.refreshToken })).status).toBe(401)
  expect((await call('POST', '/auth/refresh', {})).status).toBe(401)
  expect((await call('GET', '/auth/me')).status).toBe(401)
})

test('who has been away for a month signs in again', async () => {
  const { refreshToken } = startSession(readerId)
  vi.setSystemTime(Date.now() + 31 * 24 * 60 * 60_000)
  onTestFinished(() => void vi.useRealTimers())
  expect((await call('POST', '/auth/refresh', { refreshToken })).status).toBe(401)
})

test('five wrong tries end a code, and a minute lies between two messages to one number', async () => {
  const phone = '13800000002'
  const send = async () => (await call('POST', '/auth/sms/send', { phone, scene: 'login' })).status
  const signIn = async (code: string) => (await call('POST', '/auth/login/sms', { phone, code })).status
  onTestFinished(() => void vi.useRealTimers())

  expect([await send(), await send()]).toEqual([200, 429])
  const code = sentCode(phone, 'login')!
  for (let tries = 0; tries < 5; tries++) await signIn('wrong')
  expect([await signIn(code), await send()]).toEqual([400, 429])

  vi.setSystemTime(Date.now() + 60_000)
  expect([await send(), await signIn(sentCode(phone, 'login')!)]).toEqual([200, 200])
})

test('after five wrong passwords even the right one has to wait, and longer after each further one', async () => {
  const signIn = async (password: string) =>
    (await call('POST', '/auth/login/phone', { phone: '13800000002', password })).status
  const pass = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000)
  onTestFinished(() => void vi.useRealTimers())

  for (let tries = 0; tries < 5; tries++) expect(await signIn('wrong')).toBe(401)
  expect(await signIn('modeng123')).toBe(429)
  pass(1)
  expect(await signIn('wrong')).toBe(401)
  pass(1)
  expect(await signIn('modeng123')).toBe(429)
  pass(1)
  expect(await signIn('modeng123')).toBe(200)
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

test.each([
  { nickname: '墨灯官方客服' },
  { nickname: '官\u200b方' },
  { nickname: '沈砚秋' },
  { nickname: '\u200b\u200b' },
  { nickname: '长'.repeat(21) },
  { avatar: 'https://tracker.example/p.png' },
])('nobody appears to others as %o', async (changes) => {
  const { accessToken } = startSession(readerId)
  expect((await call('PUT', '/users/profile', changes, accessToken)).status).toBe(400)
  const { data: own } = await call('GET', '/auth/me', undefined, accessToken)
  expect((await call('PUT', '/users/profile', { ...own, bio: '新的一句' }, accessToken)).status).toBe(200)
})
