import { expect, test } from 'vitest'
import {
  castNumberHexagram,
  computeLifePathNumber,
  mapNumberPairStars,
  scoreNumberEnergy,
  summarizeTailDigits,
} from './numberEnergy'

const weak = (pair: string) => `${pair}伏位弱`

test.each([
  [
    '123 4567 8901',
    true,
    ['23祸害', '34延年', '67生气', '78延年', '89祸害', weak('90'), weak('01')],
    [70, 70, 90, 100],
  ],
  [
    '2345678901',
    true,
    ['23祸害', '34延年', '67生气', '78延年', '89祸害', weak('90'), weak('01')],
    [70, 70, 90, 100],
  ],
  ['19900520', false, ['19延年', '99伏位', weak('90'), weak('05'), weak('20')], [90, 90, 90, 100]],
  ['1368', false, ['13天医', '36五鬼', '68天医'], [100, 100, 90, 90]],
  ['0000', false, [], [50, 50, 50, 50]],
  ['1515', false, [], [50, 50, 50, 50]],
])('%s (phone: %s) holds %o', (text, isPhone, stars, scores) => {
  const hits = mapNumberPairStars(text, isPhone)
  expect(hits.map(({ pair, star, weakened }) => pair + star + (weakened ? '弱' : ''))).toEqual(stars)
  const { wealth, career, noble, health } = scoreNumberEnergy(hits)
  expect([wealth, health, noble, career]).toEqual(scores)
})

test.each([
  ['12345678901', /^尾号四位是与你日常接触最频繁的数字，主气场为口才磁场、蓄势磁场。伏位是等待与蓄力的气场/],
  ['5151', /^尾号组合以 0 与伏位为主/],
])('the tail of %s', (text, summary) => {
  expect(summarizeTailDigits(text).summary).toMatch(summary)
})

test.each([
  ['1990-05-20', 8, ['1+9+9+0+0+5+2+0 = 26', '2+6 = 8']],
  ['12345678901', 1, ['1+2+3+4+5+6+7+8+9+0+1 = 46', '4+6 = 10', '1+0 = 1']],
  ['9992', 11, ['9+9+9+2 = 29', '2+9 = 11']],
  ['499', 22, ['4+9+9 = 22']],
  ['6999', 33, ['6+9+9+9 = 33']],
  ['000', undefined, undefined],
  ['', undefined, undefined],
])('%s leads to %s', (text, master, steps) => {
  const result = computeLifePathNumber(text)
  expect([result?.master, result?.steps, result?.info.num]).toEqual([master, steps, master])
})

test.each([
  ['12345678901', '艮为山', 4, '比和', '15', '31'],
  ['19900520', '火山旅', 2, '体生用', '19', '7'],
  ['1368', '雷水解', 6, '体生用', '4', '14'],
  ['0012', '天火同人', 4, '体克用', '1', '3'],
  ['123', '天风姤', 6, '用克体', '1', '5'],
  ['', '乾为天', 2, '比和', '1', '1'],
])('%s casts %s, line %i', (digits, name, moving, relation, first, second) => {
  expect(castNumberHexagram(digits)).toMatchObject({
    name,
    moving,
    relation,
    formula: `前段和${first}÷8 取余为上卦，后段和${second}÷8 取余为下卦，总和÷6 取余为动爻`,
  })
})
