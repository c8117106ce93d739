import '@server/app' // loaded before the clock stands still
import { screen, waitFor } from '@testing-library/dom'
import { afterEach, expect, test, vi } from 'vitest'
import { toast } from '@/platform/dialogs'
import { cutRoad } from '@/testing/cutRoad'
import { press } from '@/testing/fill'
import { visit } from '@/testing/visit'
import './WuyunliuqiPage.vue' // not loaded in the time of the first test

vi.mock('@/platform/dialogs')
afterEach(() => vi.useRealTimers())

const cast = 'POST /paipan/engine/wuyunliuqi'
const findStep = (label: string) => screen.findByText(label, { selector: 'h3' })

async function openIn(year: number) {
  vi.useFakeTimers({ now: new Date(year, 11, 26), toFake: ['Date'] })
  await visit('/paipan/wuyunliuqi')
}

test('this year opens at its present step, another at the third; the warning follows step and constitution', async () => {
  await openIn(2026)
  await findStep('终之气')
  await press('阳虚质', 'radio')
  await press('下一气')
  await screen.findByText(/^初之气客气为太阳寒水（主寒），正是阳虚质/)
  screen.getByText('当归生姜羊肉汤 · 桂圆红枣茶 · 黑豆核桃粥')
  await press('上一气')
  await findStep('终之气')
  expect(screen.queryByText(/敏感时段/)).toBeNull()

  await press('下一年')
  await screen.findByText('2027 · 丁未年')
  await findStep('三之气')
})

test('a failed reading is asked for again, and the years end with 2100', async () => {
  cutRoad(cast, 'there')
  await openIn(2100)
  await screen.findByText('运气推算暂时不可用，请稍后重试')
  await press('重新推算')
  await screen.findByText('2100 · 庚申年')
  await press('下一年')
  expect(toast).toHaveBeenCalledWith('仅支持 1900 — 2100 年')
  screen.getByText('2100 · 庚申年')
})

test('when another year cannot be had, the page goes back to the year whose reading it shows', async () => {
  await openIn(2026)
  await screen.findByText('2026 · 丙午年')
  cutRoad(cast, 'there')
  await press('下一年')
  await waitFor(() => expect(toast).toHaveBeenCalledWith('运气推算暂时不可用，请稍后重试'))
  screen.getByText('2026 · 丙午年')
  await press('下一年')
  await screen.findByText('2027 · 丁未年')
})
