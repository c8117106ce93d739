import { expect, test, vi } from 'vitest'
import { hexagramNamesByTrigrams } from '@/charts/hexagrams/hexagrams'
import { drawCoinFaces } from '@/charts/hexagrams/randomDraws'
import { readOracle } from './coinOracle'
import { hexagramOracles } from './hexagramOracles'

const linesOf = (text: string) => [...text].map((line) => line === '1')

test.each([
  [
    '111111',
    '乾为天',
    '乾',
    '困龙得水　上上卦',
    '#1a7f4b',
    '乾：元，亨，利，贞。象曰：天行健，君子以自强不息',
  ],
  ['000000', '坤为地', '坤', '饿虎得食　上吉卦', '#1a7f4b', '坤：元亨，利牝马之贞。…先迷后得主，利。…安贞吉'],
  ['100000', '地雷复', '坤', '夫妻反目　中平卦', '', '复：亨。出入无疾，朋来无咎。反复其道，七日来复，'],
  [
    '010111',
    '天水讼',
    '离',
    '二人争路　下下卦',
    '#c2413b',
    '讼：有孚，窒惕，中吉，终凶。利见大人，不利涉大川',
  ],
])('%s is %s', (lines, name, palace, titleLine, titleColour, excerpt) => {
  expect(readOracle(linesOf(lines))).toMatchObject({ name, palace, titleLine, titleColour, excerpt })
})

test('every hexagram has its oracle', () => {
  expect(new Set(Object.keys(hexagramOracles))).toEqual(
    new Set(hexagramNamesByTrigrams.flat().filter(Boolean)),
  )
})

test('coins fall without a secure source too', () => {
  expect(drawCoinFaces(6)).toHaveLength(6)
  vi.spyOn(crypto, 'getRandomValues').mockImplementation(() => {
    throw new Error('none')
  })
  vi.spyOn(Math, 'random').mockReturnValueOnce(0.6).mockReturnValue(0.5)
  expect(drawCoinFaces(3)).toEqual([true, false, false])
})
