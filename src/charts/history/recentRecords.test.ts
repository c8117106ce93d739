import { expect, test } from 'vitest'
import { parseAddress } from '@/platform/pageStack/address'
import { storage } from '@/platform/storage'
import { chartToolRegistry } from './chartToolRegistry'
import { listRecentChartRecords } from './recentRecords'

const birth = { name: '客户', gender: '男', year: 1990, month: 3, day: 7, hour: 8 }

test('lists and texts are merged by time, and what is broken leaves the rest alone', () => {
  storage.set('vexo:qimen-history', [{ matter: '同时', ts: 5 }, null, 7, { matter: '无时', pinned: true }])
  storage.set('vexo:bazi-history', [{ ...birth, ts: '5' }])
  storage.set('vexo:zhuge-history', JSON.stringify([{ id: 9, signNumber: 12 }]))
  storage.set('vexo:taiyi-history', '[{')
  localStorage.setItem('vexo:ziwei-history', '{')
  const before = { ...localStorage }
  expect(listRecentChartRecords()).toMatchObject([
    { title: '神数', summary: '第 12 签', href: '/pkg-paipan2/zhuge/index', ts: 9 },
    { title: '客户', summary: '1990-03-07 08时' },
    { title: '同时' },
    { title: '无时', ts: 0, timeText: '' },
  ])
  expect({ ...localStorage }).toEqual(before)
})

test('a bazi record reopens with its place, its options and its record on the server', () => {
  storage.set('vexo:bazi-history', [{ ...birth, city: '成都', trueSolar: false, dst: true, serverId: 'r/1' }])
  const { query } = parseAddress(listRecentChartRecords()[0].href)
  expect(query).toMatchObject({ city: '成都', trueSolar: 'false', dst: 'true', id: 'r/1' })
})

test.each(chartToolRegistry)('an empty record of $key still has a title and a way on', ({ storageKey }) => {
  storage.set(storageKey, [{}])
  const [{ title, summary, href }] = listRecentChartRecords()
  expect(title).toBeTruthy()
  expect(title + summary).not.toMatch(/undefined|NaN/)
  expect(href).toMatch(/^\//)
})
