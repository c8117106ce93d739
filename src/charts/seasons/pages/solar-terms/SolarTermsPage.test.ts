import '@server/app' // loaded before the clock stands still
import { screen } from '@testing-library/dom'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { cutRoad, holdRoad } from '@/testing/cutRoad'
import { fill } from '@/testing/fill'
import { visit } from '@/testing/visit'
import './SolarTermsPage.vue' // not loaded in the time of the first test

const askAi = 'POST /solar-term/ai'
const press = async (name: string) => (await screen.findByText(name, { selector: 'button' })).click()

beforeEach(async () => {
  vi.useFakeTimers({ now: new Date('2026-12-26T12:00+08:00'), toFake: ['Date'] })
  await visit('/paipan/jieqi')
})
afterEach(() => vi.useRealTimers())

test('an answer about one term never stands under another, even when it comes late', async () => {
  await press('诗词')
  await press('✦ AI 深度赏析')
  await screen.findByText(/贞元二十年/)
  await press('立春')
  await screen.findByText('《立春偶成》')
  expect(screen.queryByText(/贞元二十年/)).toBeNull()

  const held = holdRoad(askAi)
  await press('✦ AI 深度赏析')
  const release = await held
  await press('清明')
  await screen.findByText('《东栏梨花》')
  await press('✦ AI 深度赏析')
  await screen.findByText(/熙宁十年/)
  release()
  await Promise.all(vi.mocked(fetch).mock.results.map(({ value }) => value))
  await new Promise((resolve) => setTimeout(resolve))
  expect(screen.queryByText(/张栻号南轩/)).toBeNull()
})

test('a question that was lost stays, and is answered for the constitution while one is chosen', async () => {
  await press('节气养生')
  await press('阴虚质')
  await fill('养生问题', '能吃羊肉吗')
  cutRoad(askAi, 'there')
  await press('提问')
  await screen.findByText(/你仍可参考上方/)
  await press('提问')
  await screen.findByText(/阴虚质该少碰/)

  await press('阴虚质')
  await press('提问')
  await screen.findByText(/正是冬至的应季之物/)
  expect(screen.queryByText(/与你的体质/)).toBeNull()
})
