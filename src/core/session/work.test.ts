import '@/storageKeys'
import { beforeEach, expect, test, vi } from 'vitest'
import { readStorage, storage } from '@/platform/storage'
import { clearSession, setSessionTokens, storeCurrentUser, suspendSession } from './session'
import { addStorageKeys, getStorageKind } from './storageKeys'

beforeEach(() => clearSession())

function signIn(id: string): void {
  suspendSession()
  setSessionTokens(`token of ${id}`)
  storeCurrentUser({ id })
}

test('work waits out of sight for its owner; tokens, caches and purchase scopes do not', () => {
  addStorageKeys({ 'homework:*': 'work' })
  const work = ['vexo:bazi-groups', 'draft:circle-editor:7', 'live_replay_pos_7', 'homework:3']
  const gone = ['feed:home:cache', 'vexo:apple-digital-use-scope-v1']
  const read = () => [...work, ...gone].filter((key) => readStorage(key) === `of A: ${key}`)
  signIn('A')
  for (const key of [...work, ...gone]) storage.set(key, `of A: ${key}`)

  suspendSession()
  expect(read()).toEqual([])
  expect(storage.keys().map(getStorageKind)).toEqual(work.map(() => 'journal')) // clearing the cache leaves them
  signIn('B')
  expect(read()).toEqual([])
  clearSession()

  signIn('A')
  expect(read()).toEqual(work)
  clearSession()
  signIn('A')
  expect(read()).toEqual([])
})

const birth = { name: '林清和', gender: '女', year: 1990, month: 1, day: 1, hour: 12, minute: 0 }
const event = (id: number, content: string) => ({ id, date: '2015', content })

test.each<[string, unknown, unknown, unknown]>([
  ['vexo:ziwei-history', [{ id: 'a' }, { id: 'b' }], [{ id: 'c' }], [{ id: 'c' }, { id: 'a' }, { id: 'b' }]],
  ['vexo:bazi-groups', ['全部', '家人'], ['全部', '同窗'], ['全部', '家人', '同窗']],
  ['vexo:qiming-favorites', '[{"name":"清和"}]', '[{"name":"知夏"}]', '[{"name":"知夏"},{"name":"清和"}]'],
  [
    'draft:post',
    { title: '旧题', text: '正文' },
    { title: '新题', text: '' },
    { title: '新题', text: '正文' },
  ],
  ['live_replay_pos_7', 300, 12, 12],
  [
    'vexo:bazi-history',
    [{ ...birth, id: 'a', serverId: '9', pinned: true }],
    [{ ...birth, id: 'b' }],
    [{ ...birth, id: 'b', serverId: '9', pinned: true }],
  ],
  [
    'vexo:bazi-notes:1',
    { notes: { career: '教师' }, events: [event(1, '回乡')] },
    { notes: { career: '校长' }, events: [event(1, '迁居'), event(2, '回乡')] },
    expect.objectContaining({
      notes: { career: '教师；校长' },
      events: [event(1, '回乡'), event(2, '迁居')],
    }),
  ],
])("a visitor's %s comes to lie beside the account's", (key, ofAccount, ofVisitor, joined) => {
  signIn('A')
  storage.set(key, ofAccount)
  suspendSession()
  storage.set(key, ofVisitor)
  signIn('A')
  expect(storage.get(key)).toEqual(joined)
})

test('work that finds no room when it comes back is kept for the next time', () => {
  signIn('A')
  storage.set('draft:post', 'a long text')
  suspendSession()
  const { set } = storage
  const full = vi.spyOn(storage, 'set').mockImplementation((key, value) => {
    if (key === 'draft:post') throw new DOMException('full', 'QuotaExceededError')
    set(key, value)
  })
  signIn('A')
  full.mockRestore()
  signIn('A')
  expect(storage.get('draft:post')).toBe('a long text')
})
