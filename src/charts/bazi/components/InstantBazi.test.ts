import '@server/app' // loaded before the clock stands still
import { screen } from '@testing-library/dom'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { visit } from '@/testing/visit'

beforeEach(() => vi.useFakeTimers({ now: new Date(2024, 1, 10, 9, 5, 7), toFake: ['Date'] }))
afterEach(() => vi.useRealTimers())

test('the chart of this minute is cast at a tap', async () => {
  await visit('/paipan/bazi')
  await screen.findByText(/农历：甲辰年正月初一 巳时/)
  screen.getByText('即时排盘', { selector: 'button' }).click()
  await expect.poll(currentPagePath).toContain('&year=2024&month=2&day=10&hour=9&minute=5&trueSolar=false')
  expect(decodeURIComponent(currentPagePath())).toContain('name=即时盘&gender=男')
})
