import { success } from '@server/base/answers'
import { type Answer, answerWith, isOffline } from '@server/testing/answerWith'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { getJson, getJsonPage, postJson } from '@/core/server/requestClient'
import { clearSession, setSessionTokens, storeCurrentUser } from '@/core/session/session'
import { storage } from '@/platform/storage'
import { requestAccountLink } from './accountLink'
import { requestAppleGuest } from './appleGuest'
import { getAccountReference, getPurchaseIdentityKey, recordDigitalUseScope } from './identities'

const me = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b101'
const changed = '登录账号已变更，请重新操作'

const guestSession = (ledgerScope = 'PRODUCTION') => ({
  accessToken: 'guest token',
  refreshToken: 'guest refresh',
  userId: me,
  identityKind: 'APPLE_IAP_GUEST',
  ledgerScope,
})
const storeGuest = (session: object) =>
  storage.set('apple_iap_guest_auth_v1', {
    contextId: me,
    appAccountToken: me,
    credential: 'c'.repeat(32),
    session,
  })

beforeEach(() => clearSession())

describe('an account with test purchases', () => {
  const delivered = { accountReference: me, environment: 'Sandbox', ledgerScope: 'SANDBOX' }
  const wrap = (result: unknown, other = {}): Answer => [
    200,
    success({ ...delivered, testOnly: true, result, ...other }),
  ]

  beforeEach(() => {
    setSessionTokens('token', 'refresh')
    storeCurrentUser({ id: me })
    recordDigitalUseScope(delivered)
  })

  test('uses them on the service for tests, and the ordinary one never hears of it', async () => {
    const sent = answerWith(() => wrap({ id: '7' }))
    expect(await getJson('/circles/7?from=feed', { 'X-Own': 'left out' })).toEqual({ id: '7' })
    await expect(getJson('/circles')).rejects.toThrow('此用途尚未接通独立沙盒，未请求正式服务')
    await expect(getJson('/circles/7', { authorization: 'Bearer own' })).rejects.toThrow(
      '独立沙盒数字用途不能附带其他身份凭据',
    )
    expect(sent).toEqual([
      { call: 'GET /apple-iap/sandbox/use/circles/7?from=feed', authorization: 'Bearer token' },
    ])
  })

  test('gets lists as the ordinary service would answer them', async () => {
    const result = { items: ['a', 'b'], total: 5, page: 1 }
    answerWith(() => wrap(result))
    expect(await getJson('/courses')).toEqual(['a', 'b'])
    expect(await getJsonPage('/courses')).toEqual({ items: ['a', 'b'], total: 5, page: 1, pageSize: 2 })
  })

  test.each<[string, () => Answer, string]>([
    [
      'of somebody else',
      () => wrap({}, { accountReference: 'x' }),
      '无法确认独立沙盒权益结果，未采用正式数据',
    ],
    ['that is no test', () => wrap({}, { testOnly: false }), '无法确认独立沙盒权益结果，未采用正式数据'],
    ['that refuses the token', () => [401], '独立沙盒使用结果待核，未请求正式服务'],
    ['that never comes', isOffline, '独立沙盒请求结果待核，请核对原请求，勿重复发送'],
  ])('takes no answer %s, and does not ask again', async (_, answer, message) => {
    const sent = answerWith(answer)
    await expect(getJson('/courses/7')).rejects.toThrow(message)
    expect(sent).toHaveLength(1)
  })

  test('is an ordinary one after the next sign-in', () => {
    expect(getPurchaseIdentityKey()).toMatch(/^SANDBOX:\d+:0b6f3d52/)
    clearSession()
    setSessionTokens('token')
    storeCurrentUser({ id: me })
    expect(getPurchaseIdentityKey()).toMatch(/^PRODUCTION:\d+:0b6f3d52/)
  })

  test('is told when a full device cannot remember that', () => {
    vi.spyOn(storage, 'set').mockImplementation(() => {})
    storage.remove('vexo:apple-digital-use-scope-v1')
    expect(() => recordDigitalUseScope(delivered)).toThrow('购买已交付，使用环境尚待保存；请核对原购买结果')
  })
})

describe('a guest who has bought something', () => {
  beforeEach(() => storeGuest(guestSession()))

  test('uses it without an account, and is a visitor elsewhere', async () => {
    const sent = answerWith(() => [200, success()])
    await getJson('/courses/7')
    await getJson('/courses/created')
    expect(sent.map(({ authorization }) => authorization)).toEqual(['Bearer guest token', null])
    expect(getAccountReference()).toBe(me)
  })

  const serveGuest = (renewed: object, refreshStatus = 200) =>
    answerWith(({ call, authorization }): Answer => {
      if (call === 'POST /apple-iap/guest/refresh') return [refreshStatus, success(renewed)]
      if (call === 'POST /apple-iap/guest/session') return [200, success(renewed)]
      return authorization === 'Bearer renewed' ? [200, success(call)] : [401]
    })
  const renewed = { ...guestSession(), accessToken: 'renewed', refreshToken: 'next' }

  test('has the session renewed once for all calls, and each call sent again', async () => {
    const sent = serveGuest(renewed)
    expect(await Promise.all([getJson('/courses/7'), getJson('/courses/8')])).toHaveLength(2)
    expect(sent.map(({ call }) => call).sort()).toEqual([
      'GET /courses/7',
      'GET /courses/7',
      'GET /courses/8',
      'GET /courses/8',
      'POST /apple-iap/guest/refresh',
    ])
    expect(storage.get('apple_iap_guest_auth_v1')).toMatchObject({ session: renewed })
  })

  test('gets a new session when the old one is forgotten', async () => {
    const sent = serveGuest(renewed, 401)
    expect(await getJson('/courses/7')).toBe('GET /courses/7')
    expect(sent[2]).toMatchObject({
      call: 'POST /apple-iap/guest/session',
      body: { contextId: me, credential: 'c'.repeat(32) },
    })
  })

  test.each<[string, object, string]>([
    ['of another ledger', guestSession('SANDBOX'), '无法确认生产访客权益身份'],
    ['of another guest', { ...renewed, userId: 'x' }, '无法确认生产访客权益身份'],
    ['that is refused too', { ...renewed, accessToken: 'no' }, '访客权益认证已失效，请保留原购买凭据后恢复'],
  ])('hears of a session %s', async (_, session, message) => {
    serveGuest(session)
    await expect(getJson('/courses/7')).rejects.toThrow(message)
  })

  test('keeps the old session when the device is full', async () => {
    serveGuest(renewed)
    vi.spyOn(storage, 'set').mockImplementation(() => {})
    await expect(getJson('/courses/7')).rejects.toThrow('无法保存原访客权益凭据，请保留应用数据后重试')
    expect(storage.get('apple_iap_guest_auth_v1')).toMatchObject({ session: guestSession() })
  })

  test('sends nothing at all while a test session is damaged', async () => {
    storeGuest({ ...guestSession('SANDBOX'), accessToken: '' })
    const sent = answerWith(() => [200])
    await expect(getJson('/feed')).rejects.toThrow('原 Sandbox 使用凭据待恢复，不能改走正式服务')
    await expect(postJson('/shop/orders')).rejects.toThrow('原 Sandbox 使用凭据待恢复，不能改走正式服务')
    expect(sent).toEqual([])
  })
})

const unsupported = '不支持的 Apple 游客请求'

test.each<[string, Partial<Parameters<typeof requestAppleGuest>[1]>, boolean]>([
  ['GET /apple-iap/products', {}, true],
  ['GET /apple-iap/receipt-recovery/options', { bearer: 'token' }, false],
  [`GET /apple-iap/direct/status?intentId=${me}`, { bearer: 'token' }, true],
  [`GET /apple-iap/direct/status?intentId=${me}`, { bearer: 'other' }, false],
  ['GET /apple-iap/direct/catalog?businessType=COURSE&targetId=7', {}, true],
  ['GET /apple-iap/direct/catalog?businessType=COURSE&targetId=7&more=1', {}, false],
  ['POST /member/coin/purchase', { bearer: 'guest', ledgerScope: 'PRODUCTION' }, true],
  ['POST /member/coin/purchase', { bearer: 'guest', ledgerScope: 'SANDBOX' }, false],
  ['GET /apple-iap/guest/purchases?page=2', { bearer: 'guest', ledgerScope: 'SANDBOX' }, true],
  ['GET /apple-iap/guest/purchases/IAP/r1', { bearer: 'guest' }, false],
  ['GET /users/me', {}, false],
])('buying through Apple: %s with %j', async (call, options, isAllowed) => {
  setSessionTokens('token')
  const sent = answerWith(() => [200, success('answer')])
  const [method, address] = call.split(' ') as ['GET' | 'POST', string]
  const answer = requestAppleGuest(address, { method, ...options }).catch((error) => error.message)
  expect(await answer).toBe(isAllowed ? 'answer' : unsupported)
  expect(sent).toHaveLength(isAllowed ? 1 : 0)
})

test('a link to an account that was surely not made says why', async () => {
  setSessionTokens('token')
  const rejection = { proposalId: me, confirmationOutcome: 'REJECTED_NOT_APPLIED', reason: 'EXPIRED' }
  const confirmLink = () =>
    requestAccountLink('/auth/guest/account-link/confirm', {
      method: 'POST',
      bearer: 'token',
      guard: () => true,
    })

  answerWith(() => [409, { message: '已过期', ...rejection }])
  await expect(confirmLink()).rejects.toMatchObject({ status: 409, accountLinkRejection: rejection })

  answerWith(() => [409, { ...rejection, reason: 'OTHER' }])
  await expect(confirmLink()).rejects.toMatchObject({
    message: '账号绑定结果待核对',
    accountLinkRejection: undefined,
  })

  answerWith(() => {
    clearSession()
    return [200, success()]
  })
  await expect(confirmLink()).rejects.toThrow(changed)
})
