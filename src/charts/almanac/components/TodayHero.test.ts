import '@server/app' // loaded before the clock stands still
import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { buildAlmanacDay } from '@/charts/almanac/almanacDay'
import { buildTodayAlmanac } from '@/charts/almanac/todayAlmanac'
import { addDays } from '@/charts/calendar/wallClock'
import { visit } from '@/testing/visit'

const moments = Array.from({ length: 60 }, (_, i) => ({
  ...addDays({ year: 2026, month: 12, day: 1 }, i),
  ...{ hour: 9, minute: 0 },
}))

test('the card leaves out what the calendar advises against', async () => {
  const { year, month, day } = moments.find(
    (moment) =>
      buildTodayAlmanac(moment).jianChu === '开日' &&
      buildAlmanacDay(moment).day.ji.some(({ text }) => text === '嫁娶'),
  )!
  vi.setSystemTime(new Date(year, month - 1, day, 9))
  await visit('/paipan')
  const advice = await screen.findByRole('button', { name: /今日适宜.*入学/ })
  expect(advice.textContent).not.toContain('嫁娶')
})

test('card and calendar count the same days to the next term', () => {
  const daysLeft = (line: string) => /距\D+(\d+)/.exec(line)?.[1]
  for (const moment of moments) {
    const inCalendar = daysLeft(buildAlmanacDay(moment).day.jiRi)
    if (inCalendar) expect(daysLeft(buildTodayAlmanac(moment).jieqiLine)).toBe(inCalendar)
  }
})
