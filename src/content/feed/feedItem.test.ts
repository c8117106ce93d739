import { expect, test } from 'vitest'
import { describeClassic, describeDuration, describeLiveStart, readLiveStatus } from './cardTexts'
import { type FeedItem, isShowableFeedItem, normalizeFeedItem, payloadFlag, payloadNumber } from './feedItem'

const item = (given: Partial<FeedItem>): FeedItem => ({ id: '1', type: 'article', title: '', ...given })

test('a record without an id is none, and an unknown type is an article', () => {
  expect([null, {}, { id: 0 }, { id: '' }].map(normalizeFeedItem)).toEqual(Array(4).fill(undefined))
  expect(normalizeFeedItem({ id: 7, type: 'ebook', cover: null, metric: { value: 3 }, author: {} })).toEqual({
    id: '7',
    type: 'article',
    title: '',
    author: { name: '' },
  })
})

test('a placeholder becomes its agent and keeps the picture and the author of the server', () => {
  const raw = {
    id: 'hook-agent',
    type: 'paipan',
    title: '占位',
    cover: 'a.webp',
    author: { name: '墨灯' },
    payload: {},
  }
  expect(normalizeFeedItem(raw)).toMatchObject({
    id: 'b1000001-0000-0000-0000-000000000001',
    type: 'agent',
    title: '古籍句读助手',
    cover: 'a.webp',
    author: { name: '墨灯' },
    payload: { category: '经典研读' },
  })
})

test.each([
  [item({ cover: '  ' }), false],
  [item({ cover: 'a.webp' }), true],
  [item({ type: 'post', cover: 'a.webp' }), false],
  [item({ type: 'video' }), true],
])('%j is shown: %s', (given, isShown) => {
  expect(isShowableFeedItem(given)).toBe(isShown)
})

test('the payload is read as what it should be', () => {
  const read = item({ payload: { text: '12', empty: '', flag: 'true', one: 1, yes: true } })
  expect(['text', 'empty', 'one', 'none'].map((key) => payloadNumber(read, key))).toEqual([
    12,
    undefined,
    1,
    undefined,
  ])
  expect(['flag', 'one', 'yes'].map((key) => payloadFlag(read, key))).toEqual([false, false, true])
})

test.each([
  ['65', '01:05'],
  ['7500', '125:00'],
  ['1:05', '1:05'],
  ['0', ''],
  ['很长', ''],
  [undefined, ''],
])('a film of %s runs %s', (duration, label) => {
  expect(describeDuration(duration)).toBe(label)
})

const now = new Date(2026, 4, 1, 9, 5).getTime()
test.each([
  [30_000, '距开播 1分钟'],
  [90 * 60_000, '距开播 1时30分'],
  [24 * 3_600_000, '距开播 24时0分'],
  [0, '5月1日 09:05'],
  [48 * 3_600_000, '5月3日 09:05'],
  [Number.NaN, '开播时间待定'],
])('a room that opens in %s ms says %s', (ahead, label) => {
  const time = Number.isNaN(ahead) ? '明晚' : new Date(now + ahead).toISOString()
  expect(describeLiveStart(time, now)).toBe(label)
})

test.each([
  [{ status: 'replay' }, 'replay'],
  [{ status: 'paused', isLive: true }, 'live'],
  [{ isLive: 'true' }, 'upcoming'],
])('a room with %j is %s', (payload, status) => {
  expect(readLiveStatus(item({ payload }))).toBe(status)
})

test.each([
  [{ subtitle: ' 通古今\n之变 ' }, '通古今 之变'],
  [{ subtitle: '史记', payload: { category: '史' } }, '从史部原典入手，支持原文研读与智能伴读。'],
  [{}, '支持原文研读、白话译注与智能伴读。'],
])('a classic with %j says %s', (given, text) => {
  expect(describeClassic(item({ title: '史记', ...given }))).toBe(text)
})
