import { expect, test } from 'vitest'
import { findTaiyiStars, layTaiyiBoard } from './taiyiBoard'
import { readTaiyiParams } from './taiyiCast'
import type { TaiyiChart } from './taiyiChart'

const moment = { year: 2026, month: 12, day: 26, hour: 10, minute: 6 }

test.each([
  [undefined, '缺少排盘参数'],
  ['{', '排盘参数无效，请重新起课'],
  [JSON.stringify({ ...moment, minute: undefined }), '排盘参数不完整'],
  [JSON.stringify({ ...moment, year: 1e9 }), '排盘时间无效'],
])('%s is no cast: %s', (payload, text) => {
  expect(() => readTaiyiParams(payload ? { payload } : {})).toThrow(text)
})

test('a long topic is cut, and an unknown kind is the hour', () => {
  const payload = JSON.stringify({ ...moment, topic: '问'.repeat(40), panShi: 'week' })
  expect(readTaiyiParams({ payload })).toMatchObject({
    topic: '问'.repeat(30),
    panShi: 'hour',
    suanFa: 'zhijin',
  })
})

test('a star stands in one cell of its number only', () => {
  const chart = {
    ...{ taiyiPalace: 3, wenchang: { palace: 8 }, shiji: { palace: 1 }, wuFu: 3 },
    ...{ zhuDaJiang: 5, zhuCanJiang: 6, keDaJiang: 9, keCanJiang: 10 },
  } as TaiyiChart
  const occupied = layTaiyiBoard(chart).filter(({ stars }) => stars.length)
  expect(occupied.map((cell) => [cell.name, cell.gridArea, ...cell.stars.map(({ label }) => label)])).toEqual(
    [
      ['子', '1 / 3', '文昌'],
      ['艮', '1 / 5', '太乙', '五福'],
      ['巽', '5 / 5', '客大'],
      ['酉', '3 / 1', '主参'],
      ['乾', '1 / 1', '始击'],
    ],
  )
  expect(findTaiyiStars(chart, 5)).toEqual([{ label: '主大' }])
})
