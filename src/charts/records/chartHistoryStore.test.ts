import { expect, test, vi } from 'vitest'
import { loadMeihuaRecords, meihuaHistoryStore } from '@/charts/meihua/meihuaHistory'
import { storage } from '@/platform/storage'
import { createChartHistoryStore, createGroupStore, makeRecordId } from './chartHistoryStore'

const makeStore = (max?: number) =>
  createChartHistoryStore<{ name: string; pinned?: boolean }>('vexo:test', {
    max,
    sameAs: (stored, record) => stored.name === record.name,
  })
const namesIn = (store: ReturnType<typeof makeStore>) => store.load().map(({ name }) => name)

test('the newest comes first, pinned ones before it, and the same chart is kept once', () => {
  const store = makeStore()
  const [a, b, c] = ['a', 'b', 'c'].map((name, i) => {
    vi.setSystemTime(1.7e12 + i)
    return store.save({ name })
  })
  store.togglePin([a.id])
  expect(namesIn(store)).toEqual(['a', 'c', 'b'])
  store.togglePin([a.id, b.id])
  expect(namesIn(store)).toEqual(['b', 'c', 'a'])
  vi.setSystemTime(1.7e12 + 9)
  store.setGroup([b.id], '家人')
  store.save({ name: 'b' })
  expect(store.load()[0]).toMatchObject({ name: 'b', ts: 1.7e12 + 9, pinned: true, group: '家人' })
  store.remove([c.id])
  expect(namesIn(store)).toEqual(['b', 'a'])
})

test('the cap drops the oldest, never a pinned one, and says when a new one found no place', () => {
  const store = makeStore(2)
  for (const name of ['a', 'b', 'c']) store.save({ name })
  expect(namesIn(store)).toEqual(['c', 'b'])
  store.togglePin(store.load().map(({ id }) => id))
  store.save({ name: 'd', pinned: true })
  const late = store.save({ name: 'e' })
  expect(store.isKept(late.id)).toBe(false)
  expect(new Set(namesIn(store))).toEqual(new Set(['b', 'c', 'd']))
})

test('records of older versions get their ids once, and any other value is an empty list', () => {
  storage.set('vexo:test', [{ name: 'old', ts: 5 }, { name: 'older' }])
  const first = makeStore().load()
  expect(first.find(({ name }) => name === 'old')?.ts).toBe(5)
  expect(makeStore().load()).toEqual(first)
  storage.set('vexo:test', 'text')
  expect(makeStore().load()).toEqual([])
})

test('an older list moves over once, newest on top, and stays when it cannot be read', () => {
  const old = 'vexo:meihua:history'
  storage.set(old, 'no JSON')
  expect(loadMeihuaRecords()).toEqual([])
  expect(storage.get(old)).toBe('no JSON')
  storage.set(old, JSON.stringify([{ matter: '新', params: { year: 2026 } }, { matter: '旧' }, {}]))
  expect(loadMeihuaRecords().map(({ matter, params }) => [matter, params])).toEqual([
    ['新', { year: 2026 }],
    ['旧', {}],
    ['', {}],
  ])
  expect(storage.get(old)).toBeUndefined()

  storage.set(old, [{ matter: '旧' }])
  const write = vi.spyOn(storage, 'set').mockImplementation(() => {
    throw new Error('full')
  })
  loadMeihuaRecords()
  write.mockRestore()
  expect(storage.get(old)).toEqual([{ matter: '旧' }])
  storage.remove(old)
  meihuaHistoryStore.clear()
  expect(loadMeihuaRecords()).toEqual([])
})

test('ids of one millisecond differ', () => {
  vi.setSystemTime(1.7e12)
  const ids = Array.from({ length: 1000 }, makeRecordId)
  expect(new Set(ids).size).toBe(1000)
  expect(ids[0]).toMatch(/^loyw3v28[0-9a-z]{2}$/)
})

test('全部 stands first among the groups', () => {
  const groups = createGroupStore('vexo:test-groups', ['全部', '家人'])
  expect(groups.load()).toEqual(['全部', '家人'])
  groups.save(['家人', '全部', '朋友'])
  expect(groups.load()).toEqual(['全部', '家人', '朋友'])
})
