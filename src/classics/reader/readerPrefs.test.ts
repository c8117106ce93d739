import { expect, test } from 'vitest'
import { writeStorage } from '@/platform/storage'
import { loadReaderPrefs } from './readerPrefs'

const usual = { theme: 'yangpi', fontIdx: 1, brightness: 100, scriptMode: 'simplified' }

test.each([
  ['night', {}],
  [{ theme: 'constructor', fontIdx: 1.5, brightness: '40', scriptMode: 'traditional' }, {}],
  [{ fontIdx: 7, brightness: 150 }, { fontIdx: 4 }],
  [
    { theme: 'night', fontIdx: -2, brightness: 33.6, scriptMode: 'original' },
    { theme: 'night', fontIdx: 0, brightness: 34, scriptMode: 'original' },
  ],
])('stored preferences %j', (stored, taken) => {
  writeStorage('classics_reader_pref', stored)
  expect(loadReaderPrefs()).toEqual({ ...usual, ...taken })
})
