import { expect, test } from 'vitest'
import { sittingFacingLabel } from '@/charts/xuankong/flyingStars'
import {
  getHouseTrigram,
  getLifeTrigram,
  getWanderingStars,
  houseTrigramOrder,
  lifeTrigramYear,
  nineCellOrder,
  trigramDirections,
} from './eightMansions'
import { wanderingStarMeanings } from './wanderingStarMeanings'

test.each([
  [0, '坎', '壬山丙向'],
  [12, '离', '丙山壬向'],
  [23, '乾', '亥山巳向'],
])('mountain %i belongs to %s', (mountain, trigram, label) => {
  expect([getHouseTrigram(mountain), sittingFacingLabel(mountain)]).toEqual([trigram, label])
})

test('the life trigram follows the digits of the year', () => {
  const trigrams = (gender: 'male' | 'female') =>
    [1990, 1991, 1992, 1993, 1994, 1995, 1996, 1997, 1998]
      .map((year) => getLifeTrigram(year, gender))
      .join('')
  expect(trigrams('male')).toBe('坎离艮兑乾坤巽震坤')
  expect(trigrams('female')).toBe('艮乾兑艮离坎坤震巽')
})

test('the year begins with 立春 when the day is known', () => {
  // In 1990 the term comes at 10:14 on 4 February, in 2024 at 16:27.
  const births = [[1990], [1990, 1], [1990, 1, 20], [1990, 2, 3], [1990, 2, 4], [2024, 2, 4]] as const
  expect(births.map(([year, month, day]) => lifeTrigramYear(year, month, day))).toEqual([
    ...[1990, 1990, 1989, 1989, 1990, 2023],
  ])
})

test('good stars stand on the directions of the own group', () => {
  for (const trigram of houseTrigramOrder) {
    const stars = getWanderingStars(trigram)
    expect(stars[trigram]).toBe('伏位')
    expect(new Set(Object.values(stars)).size).toBe(8)
    for (const direction of houseTrigramOrder) {
      expect(getWanderingStars(direction)[trigram]).toBe(stars[direction])
      const isSameGroup = trigramDirections[direction].group === trigramDirections[trigram].group
      expect(wanderingStarMeanings[stars[direction]].isJi).toBe(isSameGroup)
    }
  }
  const stars = getWanderingStars('坎')
  const good = nineCellOrder.filter((cell) => cell && wanderingStarMeanings[stars[cell]].isJi)
  expect(good).toEqual(['巽', '离', '震', '坎'])
})
