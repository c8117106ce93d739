import { expect, test, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { luckTone, zodiacSignFor } from './namingOptions'
import {
  loadQimingRecords,
  qimingRecordStore,
  readNamingFavorites,
  toggleNamingFavorite,
  writeNamingFavorites,
} from './namingRecords'

const request = {
  surname: '李',
  gender: '男',
  nameType: 'double',
  style: 'classic',
  birth: '2026-01-01 12:00',
  dateText: '',
}
const favorite = { name: '李白', gender: '男', score: 100, subScores: { yin: 25, xing: 25, yi: 25, li: 25 } }

test('the same request with a new seed takes the place of the old one', () => {
  storage.set('vexo:qiming-history', [{ ...request, id: 'old', seed: 'a' }])
  expect(loadQimingRecords()).toMatchObject([{ seed: 'a' }])
  qimingRecordStore.save({ ...request, fixChar: '', seed: 'b' })
  expect(loadQimingRecords()).toMatchObject([{ seed: 'b' }])
  qimingRecordStore.save({ ...request, fixChar: '文' })
  expect(loadQimingRecords()).toHaveLength(2)
})

test('a name is a favourite once, for either gender, and the 51st pushes the oldest out', () => {
  vi.setSystemTime('2026-07-10T09:05')
  expect(toggleNamingFavorite(favorite)).toBe(true)
  expect(readNamingFavorites()).toEqual([{ ...favorite, dateText: '2026-07-10 09:05' }])
  expect(toggleNamingFavorite({ ...favorite, gender: '女' })).toBe(false)
  expect(readNamingFavorites()).toEqual([])

  writeNamingFavorites(Array.from({ length: 50 }, (_, i) => ({ ...favorite, name: `李${i}`, dateText: '' })))
  toggleNamingFavorite(favorite)
  const names = readNamingFavorites().map(({ name }) => name)
  expect([names.length, names[0], names.at(-1)]).toEqual([50, '李白', '李48'])
})

test.each([
  [1, 19, '摩羯座'],
  [1, 20, '水瓶座'],
  [2, 18, '水瓶座'],
  [10, 24, '天蝎座'],
  [12, 21, '射手座'],
  [12, 22, '摩羯座'],
])('month %i, day %i is %s', (month, day, sign) => {
  expect(zodiacSignFor(month, day)).toBe(sign)
})

test.each([
  ['半吉', 'good'],
  ['吉凶参半', 'good'],
  ['不吉', 'bad'],
  ['凶', 'bad'],
  ['平', 'neutral'],
])('%s is %s', (luck, tone) => {
  expect(luckTone(luck)).toBe(tone)
})
