import { expect, test } from 'vitest'
import { termCultureTable } from './culture/termCultureTable'
import { buildConstitutionAdvice } from './health/constitutionAdvice'
import { findConstitution } from './health/constitutions'
import { buildTermPosterContent } from './poster/termPoster'
import { buildMarketingCopy } from './recommend/marketingCopy'
import { buildYearTermTable, computeTermNow } from './termMoments'
import { findSolarTerm, nextSolarTerm, previousSolarTerm, solarTermTable } from './terms/solarTermTable'

const inBeijing = (time: string) => Date.parse(`${time}+08:00`)

test.each([1900, 2026, 2033, 2100])(
  'the table of %i runs from 小寒 to 冬至, as the terms follow each other',
  (year) => {
    const table = buildYearTermTable(year)
    expect([table.length, table[0].name]).toEqual([24, '小寒'])
    for (const [index, { name, info, date }] of table.slice(1).entries()) {
      expect(nextSolarTerm(table[index].name)).toBe(info)
      expect(previousSolarTerm(name)).toBe(table[index].info)
      expect(date).toBeGreaterThan(table[index].date)
    }
  },
)

test('a term begins at its second in Beijing', () => {
  const solstice = buildYearTermTable(2026)[23]
  expect(solstice).toMatchObject({
    dateText: '12月22日',
    weekText: '周二',
    clockText: '04:50',
    lunarText: '冬月十四',
  })
  expect(solstice.date).toBe(inBeijing(`2026-12-22T${solstice.timeText}`))
  expect(computeTermNow(solstice.date - 1)).toMatchObject({
    current: { name: '大雪' },
    houIndex: 3,
    msToNext: 1,
  })
  expect(computeTermNow(solstice.date)).toMatchObject({ current: { name: '冬至' }, dayIn: 1, houIndex: 1 })
})

test.each([
  ['2026-12-21T23:59', { current: { name: '大雪' }, shujiu: undefined }],
  ['2026-12-22T00:00', { current: { name: '大雪' }, shujiu: '一九第1天' }],
  ['2026-12-27T04:00', { dayIn: 5, houIndex: 1, next: { name: '小寒', year: 2027 } }],
  ['2026-12-27T05:00', { dayIn: 6, houIndex: 2 }],
  ['2027-01-01T00:30', { current: { name: '冬至', year: 2026 }, shujiu: '二九第2天' }],
  ['2027-03-12T12:00', { shujiu: '九九第9天' }],
  ['2027-03-13T12:00', { shujiu: undefined, sanfu: undefined }],
  ['2025-07-20T00:30', { sanfu: '初伏第1天' }],
  ['2025-07-22T12:00', { dayIn: 16, dayTotal: 16, houIndex: 3 }],
])('at %s', (time, state) => {
  expect(computeTermNow(inBeijing(time))).toMatchObject(state)
})

test.each(solarTermTable)('the texts of $name fit the places that quote them', (term) => {
  const { charOrigins, poemAppreciation } = termCultureTable[term.name]
  expect(charOrigins.map(({ char }) => char).join('')).toBe(term.name)
  expect(poemAppreciation).toContain(term.poem.author.slice(2))
  expect(term.poem.lines.join('')).toMatch(/^((.{5}，.{5}[。？]){2}|(.{7}，.{7}[。？]){2})$/)
  expect(buildMarketingCopy(term).longCopy).not.toContain('。。')
  // More would run into the poster's seal.
  const { headline, points } = buildTermPosterContent(term, 'lecturer', '')
  expect(headline.length).toBeLessThanOrEqual(28)
  for (const point of points) expect(point.length).toBeLessThanOrEqual(19)
})

test.each([
  ['雨水', 'yangxu', 'caution', /^雨水多湿、寒，正是阳虚质/],
  ['雨水', 'yangxu', 'exercise', /待日出后再动、避风寒。$/],
  ['大暑', 'shire', 'exercise', /避正午暑热。$/],
  ['霜降', 'tanshi', 'diet', /应季的萝卜。忌肥肉甜腻、油炸、糯米黏食。$/],
  ['立春', 'pinghe', 'diet', /^顺应立春时令即可：春饼、萝卜、韭菜等/],
  ['秋分', 'yangxu', 'diet', /应季的板栗、芋头。/],
  ['秋分', 'tebing', 'diet', /应季的板栗、芋头。.*尤其秋分燥盛/],
] as const)('advice in %s for %s: %s', (name, key, part, text) => {
  expect(buildConstitutionAdvice(findSolarTerm(name)!, findConstitution(key))[part]).toMatch(text)
})

test.each([
  ['lecturer', ' 云水堂 ', '云水堂 · 顺时养生 · 讲师专属分享'],
  ['lecturer', '  ', '顺时养生 · 讲师专属分享'],
  ['personal', '云水堂', '愿你顺时而安'],
] as const)('a %s poster signed "%s"', (version, signature, footer) => {
  expect(buildTermPosterContent(solarTermTable[0], version, signature).footer).toBe(footer)
})
