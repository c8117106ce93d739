import { expect, test, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { createParamsHistory, createPlainHistory } from './plainHistory'

const key = 'vexo:test'

test.each([
  ['goes to the top', { identify: ({ id }: { id: number }) => id }, '[{"id":1,"again":true},{"id":2}]'],
  ['stays where it is', { identify: ({ id }: { id: number }) => id, keepOlder: true }, '[{"id":2},{"id":1}]'],
  ['pushes the oldest out', { max: 2 }, '[{"id":1,"again":true},{"id":2}]'],
  ['is listed twice', {}, '[{"id":1,"again":true},{"id":2},{"id":1}]'],
])('a cast that is saved again %s', (_, options, stored) => {
  const history = createPlainHistory<{ id: number; again?: boolean }>(key, options)
  for (const entry of [{ id: 1 }, { id: 2 }, { id: 1, again: true }]) expect(history.save(entry)).toBe(true)
  expect(storage.get(key)).toBe(stored)
  history.clear()
  expect(storage.get(key)).toBe('[]')
})

test.each(['no JSON', '{"params":{}}', '[null,7]', 7])('%j is an empty list and stops no save', (value) => {
  vi.setSystemTime(1.7e12)
  storage.set(key, value)
  const history = createParamsHistory(key)
  expect(history.load()).toEqual([])
  history.save({ year: 2026 }, '阳遁一局')
  history.save({ year: 2026 }, '阳遁二局')
  expect(storage.get(key)).toBe('[{"params":{"year":2026},"summary":"阳遁二局","ts":1700000000000}]')
})

test('a full storage says that nothing was kept', () => {
  const write = vi.spyOn(storage, 'set').mockImplementation(() => {
    throw new Error('full')
  })
  expect(createParamsHistory(key).save({ year: 2026 }, '')).toBe(false)
  write.mockRestore()
})
