import { refuseNext } from '@server/app'
import { Refusal, success } from '@server/base/answers'
import { type Answer, answerWith, isOffline, type Sent } from '@server/testing/answerWith'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { createNavigation, currentPagePath } from '@/core/navigation/navigation'
import { clearSession, getAccessToken, getRefreshToken, setSessionTokens } from '@/core/session/session'
import { memoryHistory } from '@/platform/pageStack/history'
import { storage } from '@/platform/storage'
import { withTabLock } from '@/platform/tabLock'
import { deleteJson, getJson, getJsonPage, getJsonSilent, postJson, requestJson } from './requestClient'

const changed = '登录账号已变更，请重新操作'
const expired = '未登录或登录已过期'

const calls = (sent: Sent[]) => sent.map(({ call }) => call)
const renewed: Answer = [200, success({ accessToken: 'new', refreshToken: 'next' })]

/** A server for which "new" is the only valid token. */
const serveRenewal = (refresh: () => Answer | Promise<Answer>) =>
  answerWith(({ call, authorization }) => {
    if (call === 'POST /auth/refresh') return refresh()
    return authorization === 'Bearer new' ? [200, success(call)] : [401]
  })

async function openApp(address: string) {
  const page = async () => ({ default: { render: () => null } })
  const pages = { 'pkg-circle/circles/detail': page, 'pkg-auth/login/index': page, 'pages/index/index': page }
  const stack = createNavigation({ pages, brokenPage: {}, history: memoryHistory(address) })
  await stack.start()
}

beforeEach(() => {
  vi.useRealTimers()
  clearSession()
})

test('a call that fails rejects with the text to show', async () => {
  refuseNext('POST /circles/7/join', new Refusal('国学币余额不足', 302001))
  await expect(postJson('/circles/7/join')).rejects.toMatchObject({
    message: '国学币余额不足',
    status: 400,
    code: 302001,
  })

  refuseNext('GET /circles/7', new Refusal('', 500, 500))
  await expect(getJson('/circles/7')).rejects.toThrow('请求失败(500)')
})

test.each<[string, Answer, unknown]>([
  ['the envelope decides, not the status', [500, { code: 200, data: 'kept' }], 'kept'],
  ['a refusal under status 200', [200, { code: 403, message: '无权查看' }], '无权查看'],
  ['no envelope', [200, ['?']], '请求失败(200)'],
])('%s', async (_, answer, outcome) => {
  answerWith(() => answer)
  expect(await getJson('/any').catch((error) => error.message)).toEqual(outcome)
})

test('what is read lacks what the server has sent as null, and a list keeps its places', async () => {
  const sent = { cover: null, host: { name: '周慎之', avatar: null }, pillars: ['甲子', null] }
  const told = { host: { name: '周慎之' }, pillars: ['甲子', null] }
  answerWith(({ call }) => [200, success(call.endsWith('list') ? [sent] : sent)])
  expect(await getJson('/one')).toStrictEqual(told)
  expect((await getJsonPage('/list')).items).toStrictEqual([told])
})

test('a page of a list is complete whatever the server leaves out', async () => {
  const pagination = { total: 41, page: 2, pageSize: 20 }
  answerWith(({ call }) => {
    if (call.endsWith('whole')) return [200, { code: 200, data: [1, 2], pagination }]
    return [200, success(call.endsWith('bare') ? [1, 2] : null)]
  })
  expect(await getJsonPage('/whole')).toEqual({ items: [1, 2], ...pagination })
  expect(await getJsonPage('/bare')).toEqual({ items: [1, 2], total: 2, page: 1, pageSize: 2 })
  expect(await getJsonPage('/none')).toEqual({ items: [], total: 0, page: 1, pageSize: 0 })
})

describe('without a connection', () => {
  const guard = () => true

  test.each([
    ['a read is sent twice', () => getJson('/any'), 2],
    ['a guarded read once', () => requestJson('/any', { guard }), 1],
    ['a write once', () => postJson('/any'), 1],
  ])('%s', async (_, call, times) => {
    const sent = answerWith(isOffline)
    await expect(call()).rejects.toThrow('网络连接失败，请检查网络后重试')
    expect(sent).toHaveLength(times)
  })

  test('a server that never answers is given up', async () => {
    vi.useFakeTimers()
    vi.spyOn(globalThis, 'fetch').mockImplementation(
      (_, options) => new Promise((_, reject) => options?.signal?.addEventListener('abort', reject)),
    )
    const answer = expect(postJson('/any')).rejects.toThrow('网络连接失败，请检查网络后重试')
    await vi.advanceTimersByTimeAsync(15_000)
    await answer
  })
})

describe('an expired token', () => {
  beforeEach(() => setSessionTokens('old', 'first'))

  test('is renewed once for ten calls at once, and for one that hears of it late', async () => {
    let answerLast = () => {}
    const sent = answerWith(async ({ call, authorization }) => {
      if (call === 'POST /auth/refresh') return renewed
      if (authorization === 'Bearer new') return [200, success(call)]
      if (call === 'GET /9') await new Promise<void>((resolve) => (answerLast = resolve))
      return [401]
    })
    const tasks = Array.from({ length: 10 }, (_, number) => getJson(`/${number}`))
    await Promise.all(tasks.slice(0, 9))
    answerLast()
    expect(await Promise.all(tasks)).toEqual(tasks.map((_, number) => `GET /${number}`))
    expect(sent.filter(({ call }) => call === 'POST /auth/refresh')).toEqual([
      { call: 'POST /auth/refresh', authorization: null, body: { refreshToken: 'first' } },
    ])
    expect(sent).toHaveLength(21)
    expect([getAccessToken(), getRefreshToken()]).toEqual(['new', 'next'])
  })

  test.each([
    ['before the renewal', 1],
    ['of the renewal', 2],
    ['after the renewal', 3],
  ])('is renewed although the connection drops %s', async (_, dropped) => {
    const sent = answerWith(({ call, authorization }) => {
      if (sent.length === dropped) isOffline()
      if (call === 'POST /auth/refresh') return renewed
      return authorization === 'Bearer new' ? [200, success(call)] : [401]
    })
    expect(await getJson('/any')).toBe('GET /any')
    expect(getRefreshToken()).toBe('next')
  })

  test('that is refused late does not end a session which has been renewed again since', async () => {
    answerWith(({ call, authorization }) => {
      if (call === 'POST /auth/refresh') return renewed
      if (authorization === 'Bearer new') setSessionTokens('newest')
      return authorization === 'Bearer newest' ? [200, success(call)] : [401]
    })
    expect(await getJson('/any')).toBe('GET /any')
  })

  test.each([
    ['the same account goes on with its token', 'me', 'GET /any'],
    ['another account does not', 'somebody else', changed],
  ])('is left to a tab that is renewing it: %s', async (_, id, outcome) => {
    storage.set('userInfo', { id: 'me' })
    const sent = serveRenewal(() => [401])
    void withTabLock('session-renewal', async () => {
      await expect.poll(() => sent).toHaveLength(1)
      storage.set('auth_token', 'new')
      storage.set('userInfo', { id })
    })
    expect(await getJson('/any').catch((error) => error.message)).toBe(outcome)
    expect(calls(sent)).not.toContain('POST /auth/refresh')
  })

  test('lets a write reach the server twice at most, and names it as sent once', async () => {
    const beforeSend = vi.fn()
    const sent = answerWith(({ call }) => (call === 'POST /auth/refresh' ? renewed : [401]))
    const order = requestJson('/orders', { method: 'POST', authMode: 'silent', beforeSend })
    await expect(order).rejects.toThrow(expired)
    expect(calls(sent)).toEqual(['POST /orders', 'POST /auth/refresh', 'POST /orders'])
    expect(beforeSend).toHaveBeenCalledOnce()
  })

  test.each<[string, () => Answer]>([
    ['want of a connection', isOffline],
    ['a server that is down', () => [502]],
  ])('stays when it cannot be renewed for %s', async (_, refresh) => {
    localStorage.setItem('draft:article', '"kept"')
    serveRenewal(refresh)
    await expect(getJson('/any')).rejects.toThrow('网络连接超时，请稍后重试')
    expect(getRefreshToken()).toBe('first')
    expect(localStorage.getItem('draft:article')).toBe('"kept"')
  })

  test('that is refused leads to the login page once, and back to the page from there', async () => {
    await openApp('/pkg-circle/circles/detail?id=1')
    serveRenewal(() => [200, { code: 401 }])
    const outcomes = await Promise.allSettled([getJson('/1'), getJson('/2')])
    expect(outcomes.map((outcome) => outcome.status === 'rejected' && outcome.reason.message)).toEqual([
      expired,
      changed,
    ])
    await expect.poll(() => currentPagePath()).toBe('/pkg-auth/login/index')
    expect(localStorage.getItem('login:redirect')).toBe('"/pkg-circle/circles/detail?id=1"')
    expect(getAccessToken()).toBe('')
  })

  test('that is refused lets silent calls go on without a session', async () => {
    const sent = answerWith(({ call, authorization }) =>
      call.startsWith('POST') || authorization ? [401] : [200, success('for all')],
    )
    const tasks = ['/feed', '/config', '/badges'].map((address) => getJsonSilent(address))
    expect(await Promise.all(tasks)).toEqual(['for all', 'for all', 'for all'])
    expect(calls(sent).filter((call) => call === 'POST /auth/refresh')).toHaveLength(1)
    expect(getAccessToken()).toBe('')
  })

  test('is no matter for a call that signs in', async () => {
    const sent = answerWith(() => [401, { message: '密码错误' }])
    await expect(postJson('/auth/login')).rejects.toThrow('密码错误')
    expect(sent).toHaveLength(1)
    expect(getAccessToken()).toBe('old')
  })

  test('renewed after the person has signed out does not sign them in again', async () => {
    serveRenewal(async () => {
      clearSession()
      return renewed
    })
    await expect(getJson('/any')).rejects.toThrow(changed)
    expect([getAccessToken(), getRefreshToken()]).toEqual(['', ''])
  })

  test('is renewed on a full device too', async () => {
    vi.spyOn(storage, 'set').mockImplementation(() => {
      throw new DOMException('full', 'QuotaExceededError')
    })
    serveRenewal(() => renewed)
    expect(await getJson('/any')).toBe('GET /any')
    expect([getAccessToken(), getRefreshToken()]).toEqual(['new', 'next'])
  })
})

test('a visitor who must sign in for something keeps their charts', async () => {
  storage.set('vexo:bazi-history', ['a chart'])
  const sent = answerWith(() => [401])
  await expect(getJsonSilent('/badges')).rejects.toThrow(expired)
  await expect(getJson('/mine')).rejects.toThrow(expired)
  expect(calls(sent)).toEqual(['GET /badges', 'GET /mine'])
  expect(storage.get('vexo:bazi-history')).toEqual(['a chart'])
})

test('an answer never reaches another account', async () => {
  setSessionTokens('of one')
  answerWith(async () => {
    clearSession()
    setSessionTokens('of another')
    return [200, success('private')]
  })
  await expect(getJson('/any')).rejects.toThrow(changed)
  await expect(deleteJson('/any')).rejects.toThrow(changed)
})

test('a guard stops the call before it leaves, and the answer after', async () => {
  let isOpen = true
  const sent = answerWith(() => {
    isOpen = false
    return [200, success('late')]
  })
  const guard = () => isOpen
  await expect(requestJson('/any', { guard })).rejects.toThrow(changed)
  await expect(requestJson('/any', { guard })).rejects.toThrow(changed)
  expect(sent).toHaveLength(1)
})
