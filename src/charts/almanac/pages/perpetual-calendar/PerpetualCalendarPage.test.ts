import '@server/app' // loaded before the clock stands still
import { screen } from '@testing-library/dom'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { toast } from '@/platform/dialogs'
import { visit } from '@/testing/visit'
import './PerpetualCalendarPage.vue' // not loaded in the time of the first test

vi.mock('@/platform/dialogs')

beforeEach(() => vi.useFakeTimers({ now: new Date(2025, 0, 31, 23, 40), toFake: ['Date'] }))
afterEach(() => vi.useRealTimers())

/** By its text or label: to find all roles of so long a page takes seconds. */
const press = async (name: string) =>
  (screen.queryByLabelText(name) ?? (await screen.findByText(name, { selector: 'button' }))).click()

test('walking from day to day keeps the hour, a day of the month begins at midnight', async () => {
  await visit('/paipan/wannianli')
  await screen.findByText('农历正月初三')
  const hourPillar = () => screen.getByText('时柱').closest('table')!.querySelectorAll('td:last-child .glyph')
  const hour = () => [...hourPillar()].map((glyph) => glyph.textContent).join('')
  expect(hour()).toMatch(/子$/)

  await press('下一天')
  await screen.findByText('农历正月初四')
  expect(hour()).toMatch(/子$/)

  await press('月')
  await press('下一月')
  await screen.findByText('2025年 三月 · 乙巳年')
  screen.getByText('8', { selector: 'b' }).click()
  await screen.findByText('3月8日 · 初九')
  await press('查看当日完整黄历 →')
  await screen.findByText('农历二月初九')
  await press('回到今天')
  await screen.findByText('农历正月初三')
})

test('an activity of the day leads to its good days, and back leads to the almanac first', async () => {
  await visit('/paipan/wannianli')
  await press('嫁娶')
  await screen.findByText(/^宜「嫁娶」之吉日/)
  ;(await screen.findByText('首选')).click()
  await press('看这天的完整黄历')
  await screen.findByLabelText('宜')

  await press('择吉')
  await screen.findByText(/^宜「嫁娶」之吉日/)
  await press('返回')
  await screen.findByLabelText('宜')
  await press('返回')
  await expect.poll(currentPagePath).toBe('/pages/paipan/index')
})

test('an activity without an event says so', async () => {
  vi.setSystemTime(new Date(2026, 11, 26))
  await visit('/paipan/wannianli')
  await press('造畜稠')
  expect(toast).toHaveBeenCalledWith('「造畜稠」暂不支持择吉')
})
