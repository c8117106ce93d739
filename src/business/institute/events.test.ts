import { expect, test } from 'vitest'
import { eventDayGroups, eventWeekStrip } from './events'
import type { InstituteEvent } from './records'

const sunday = new Date(2025, 8, 14)

test.each([
  ['this month, on a Sunday', new Date(2025, 8, 1), [8, 9, 10, 11, 12, 13, 14]],
  ['a month that begins on a Wednesday', new Date(2025, 9, 1), [29, 30, 1, 2, 3, 4, 5]],
  ['the same month of another year', new Date(2026, 8, 1), [31, 1, 2, 3, 4, 5, 6]],
])('the week of %s', (_, month, days) => {
  expect(eventWeekStrip(month, sunday).map((day) => day.getDate())).toEqual(days)
})

test('a month’s events fall on the days of the device, the earliest first', () => {
  const times = ['2025-09-30T23:30', '2025-10-01T00:10', '', '2025-09-03T19:00', '2025-09-03T09:00']
  const events = times.map((scheduleAt, index) => ({ id: String(index), scheduleAt }) as InstituteEvent)
  expect(
    eventDayGroups(events, sunday).map(({ label, events }) => [label, ...events.map(({ id }) => id)]),
  ).toEqual([
    ['9 月 3 日', '4', '3'],
    ['9 月 30 日', '0'],
  ])
})
