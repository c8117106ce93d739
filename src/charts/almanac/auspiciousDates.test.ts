import { expect, test, vi } from 'vitest'
import { lunarDayAt } from '@/charts/calendar/lunar'
import { findAuspiciousDates, getScoreGrade, scoreDateForEvent } from './auspiciousDates'
import { findZejiEvent } from './zejiEvents'

const names = (count: number) => Array.from({ length: count }, (_, i) => `神${i}`)

test.each([
  ['成', '青龙', '吉', 8, 0, 6, 0, 100, 5],
  ['破', '白虎', '凶', 0, 8, 0, 6, 20, 5],
  ['平', '青龙', '', 3, 3, 0, 0, 55, 2],
])(
  '%s %s%s, %i against %i, %i good gods and %i bad: %i',
  (officer, god, godLuck, yi, ji, good, bad, score, reasons) => {
    const day = {
      officer,
      god,
      godLuck,
      yi: names(yi),
      ji: names(ji),
      goodGods: names(good),
      badGods: names(bad),
    }
    const result = scoreDateForEvent(day, ['移徙', '入宅'])
    expect(result.score).toBe(score)
    expect(result.reasons[0]).toBe('黄历载明宜「移徙、入宅」')
    expect(result.reasons).toHaveLength(reasons === 5 ? 4 : reasons)
  },
)

test('grades', () => {
  expect([90, 89, 75, 74].map((score) => getScoreGrade(score).label)).toEqual(['上吉', '次吉', '次吉', '平'])
})

test('good days for moving house in the coming year', async () => {
  vi.setSystemTime(new Date(2025, 2, 7, 23, 50))
  const terms = ['移徙', '入宅']
  const dates = await findAuspiciousDates(terms, 365, 20)
  expect(dates).toHaveLength(20)
  for (const [i, { date, score, daysFromNow }] of dates.entries()) {
    const { yi, ji } = lunarDayAt(date)
    expect(terms.some((term) => yi.includes(term)) && !terms.some((term) => ji.includes(term))).toBe(true)
    const previous = dates[i - 1]
    if (previous)
      expect(previous.score > score || (previous.score === score && previous.daysFromNow < daysFromNow)).toBe(
        true,
      )
  }
  const all = await findAuspiciousDates(['嫁娶'], 1, 20)
  expect(all.map(({ solarText }) => solarText)).toEqual(['2025-03-08'])
  expect(all[0]).toMatchObject({ weekday: '星期六', lunarText: '二月初九', ganzhi: '丙子日', daysFromNow: 1 })
  expect(await findAuspiciousDates([], 365, 20)).toEqual([])
})

test.each([
  ['入宅', '搬家'],
  ['治病', '求医'],
  ['纳婿', undefined],
])('%s leads to %s', (term, label) => expect(findZejiEvent(term)?.label).toBe(label))
