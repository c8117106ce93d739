import { expect, test } from 'vitest'
import {
  earthlyBranches,
  getLifeStage,
  getNayin,
  getTenGod,
  getVoidBranches,
  heavenlyStems,
  indexOfPair,
  pairAt,
} from './stemsBranches'

test('sixty pairs, each at its index', () => {
  const names = Array.from({ length: 60 }, (_, index) => {
    const { gan, zhi } = pairAt(index)
    expect(indexOfPair(gan, zhi)).toBe(index)
    return gan + zhi
  })
  expect(new Set(names).size).toBe(60)
  expect(pairAt(-1)).toEqual({ gan: '癸', zhi: '亥' })
})

test.each([
  ['甲子', '海中金', '戌亥'],
  ['甲戌', '山头火', '申酉'],
  ['乙未', '沙中金', '辰巳'],
  ['庚午', '路旁土', '戌亥'],
  ['癸亥', '大海水', '子丑'],
])('%s: %s, void %s', ([stem, branch], nayin, voidBranches) => {
  expect(getNayin(stem, branch)).toBe(nayin)
  expect(getVoidBranches(stem, branch).join('')).toBe(voidBranches)
  expect(getVoidBranches(heavenlyStems.indexOf(stem), earthlyBranches.indexOf(branch)).join('')).toBe(
    voidBranches,
  )
})

test.each([
  ['甲', '比肩 劫财 食神 伤官 偏财 正财 七杀 正官 偏印 正印'],
  ['庚', '偏财 正财 七杀 正官 偏印 正印 比肩 劫财 食神 伤官'],
  ['癸', '伤官 食神 正财 偏财 正官 七杀 正印 偏印 劫财 比肩'],
])('the ten gods of %s: %s', (dayStem, gods) => {
  expect(heavenlyStems.map((stem) => getTenGod(dayStem, stem)).join(' ')).toBe(gods)
})

test('a branch is what its main hidden stem is', () => {
  expect([getTenGod('甲', '子'), getTenGod('丙', '子'), getTenGod('甲', '午')]).toEqual([
    '正印',
    '正官',
    '伤官',
  ])
})

test.each([
  ['甲', '沐浴 冠带 临官 帝旺 衰 病 死 墓 绝 胎 养 长生'],
  ['乙', '病 衰 帝旺 临官 冠带 沐浴 长生 养 胎 绝 墓 死'],
  ['戊', '胎 养 长生 沐浴 冠带 临官 帝旺 衰 病 死 墓 绝'],
  ['辛', '长生 养 胎 绝 墓 死 病 衰 帝旺 临官 冠带 沐浴'],
])('the stages of %s from 子 to 亥: %s', (stem, stages) => {
  expect(earthlyBranches.map((branch) => getLifeStage(stem, branch)).join(' ')).toBe(stages)
})
