import { expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import { hepanHistoryStore, loadHepanHistory } from './hepanHistory'
import { readHepanParams } from './hepanParams'
import { hepanScoreLabel } from './hepanTexts'

const person = { year: 1992, month: 8, day: 16, hour: 10, minute: 30 }
const pairOf = (year: number, name = '') => readHepanParams({ a: { ...person, year, name }, b: person })

test.each([
  [{ scene: 'enemy' }, '合盘场景无效'],
  [{ b: '她' }, '乙方信息缺失'],
  [{ b: { ...person, hour: 24 } }, '乙方小时无效'],
  [{ a: { ...person, month: 13, minute: '半' }, b: null }, '甲方minute 无效'],
])('%o is refused', (fault, text) => {
  expect(() => readHepanParams({ a: person, b: person, ...fault })).toThrow(text)
})

test('a score on a boundary has the better label', () => {
  expect([85, 84.9, 75, 62, 61.9, 50, 49].map(hepanScoreLabel).join(' ')).toBe(
    '上上之配 上乘之配 上乘之配 中上之配 中平之配 中平之配 须多经营之配',
  )
})

test('the older list moves in with its newest on top, and a pair is kept once under any names', () => {
  const older = [1991, 1992].map((year) => ({ params: pairOf(year), summary: String(year) }))
  storage.set('vexo:hepan-history', JSON.stringify([...older, { params: {} }]))
  expect(loadHepanHistory()).toMatchObject(older)
  hepanHistoryStore.save({ params: pairOf(1992, '顾望舒'), summary: '新' })
  expect(loadHepanHistory().map(({ summary }) => summary)).toEqual(['新', '1991'])
})
