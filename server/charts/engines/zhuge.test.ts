import { findCharacter } from '@server/charts/characters'
import { expect, test } from 'vitest'
import { findSign } from './lineSigns'
import { drawZhugeSign } from './zhuge'

test.each([
  ['诸葛亮', [16, 15, 9], 275, '地风升（五爻）'],
  ['諸葛亮', [16, 15, 9], 275, '地风升（五爻）'],
  ['一二三', [1, 2, 3], 123, '火雷噬嗑（三爻）'],
  [' 高高一 ', [10, 10, 1], 1, '乾为天'],
  ['高高高', [10, 10, 10], 384, '火水未济'],
])('%s has the strokes %o and draws sign %i', (input, strokes, signNumber, name) => {
  const result = drawZhugeSign({ input })
  expect(result).toMatchObject({ input: input.trim(), strokes, signNumber })
  expect(result.sign.gua).toContain(name)
})

test.each([
  [1, '中下', '潜龙，勿用。'],
  [5, '上吉', '飞龙在天，利见大人。'],
  [11, '上上', '黄裳，元吉。'],
  [384, '中平', '有孚于饮酒，无咎。濡其首，有孚失是。'],
])('sign %i is %s', (number, luck, text) => {
  expect(findSign(number).sign).toMatchObject({ luck, text })
})

test.each([
  [{ input: '一二' }, '三个汉字'],
  [{ input: '一 二三' }, '三个汉字'],
  [{ input: 'abc' }, '三个汉字'],
  [{}, '三个汉字'],
  [{ input: '一二鿿' }, '康熙字典'],
])('refuses %o', (body, reason) => {
  expect(() => drawZhugeSign(body)).toThrow(reason)
})

test.each([
  ['清', 12, '水', '氵'],
  ['陈', 16, '阜', '阝'],
  ['郑', 19, '邑', '阝'],
  ['玥', 9, '玉', '王'],
  ['萱', 15, '艸', '艹'],
  ['万', 15, '艸', '一'],
  ['成', 7, '戈', '戈'],
  ['涂', 11, '水', '氵'],
  ['饼', 17, '食', '饣'],
  ['滋', 14, '水', '氵'],
])('%s has %i strokes under %s', (char, strokes, kangxiRadical, radical) => {
  expect(findCharacter(char)).toMatchObject({ strokes, kangxiRadical, radical })
})
