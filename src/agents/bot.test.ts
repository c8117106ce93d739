import { expect, test, vi } from 'vitest'
import { confirm } from '@/platform/dialogs'
import { signIn } from '@/testing/signIn'
import { isCreatedThisWeek, normalizeBotCard, type ServerBot, toBotQuota } from './bot'
import { botApi } from './botApi'

vi.mock('@/platform/dialogs')

test.each<[ServerBot, boolean]>([
  [{ price: '0' }, true],
  [{}, true],
  [{ isFree: false }, false],
  [{ isFree: true, price: 9.9 }, false],
])('%j is free: %s', (bot, isFree) => expect(normalizeBotCard(bot, 0).isFree).toBe(isFree))

test('a card has the colour of its type, or else of its place', () => {
  const colors = Array.from({ length: 7 }, (_, i) => normalizeBotCard({ type: 'BAZI' }, i).bgColor)
  expect([colors[0], colors[1], colors[6]]).toEqual(['#168BD2', '#B640E2', '#168BD2'])
  expect(normalizeBotCard({ type: 'CLASSICS_READING' }, 1)).toMatchObject({
    name: '未命名智能体',
    categoryName: '经典研读',
    bgColor: '#168BD2',
  })
})

test.each([
  [true, 5, 5],
  ['true', 5, null],
  [true, 2.5, null],
  [true, 0, null],
])('a fee of %s, %s', (usageFeeConfigured, overageCoinPerUse, expected) => {
  const quota = toBotQuota({ usageFeeConfigured, overageCoinPerUse, freeUses: '3' })
  expect(quota).toMatchObject({ overageCoinPerUse: expected, freeUses: 3, freeUsed: 0 })
})

test('new for a week', () => {
  const daysAgo = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString()
  expect([daysAgo(6), daysAgo(8), '', 'soon'].map(isCreatedThisWeek)).toEqual([true, false, false, false])
})

test('questions are bought for coins, or not', async () => {
  signIn()
  const [{ id }] = await botApi.list('YIJING_STUDY')
  vi.mocked(confirm).mockResolvedValueOnce(false)
  expect(await botApi.purchaseUses(id)).toEqual({ purchased: 0 })
  vi.mocked(confirm).mockResolvedValueOnce(true)
  expect(await botApi.purchaseUses(id)).toEqual({ purchased: 10 })
  expect((await botApi.getQuota(id)).paidRemaining).toBe(10)
})
