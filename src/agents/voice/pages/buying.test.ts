import { countMinutes } from '@server/agents/voice/minutes'
import { refuseNext } from '@server/app'
import { readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { markPaid, orders } from '@server/orders/orders'
import { screen } from '@testing-library/dom'
import { beforeEach, expect, test } from 'vitest'
import { currentPagePath, goBack } from '@/core/navigation/navigation'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const topup = '/pkg-agent/agent/yunzhu-voice-topup'
const tap = async (name: string | RegExp) => (await screen.findByRole('button', { name })).click()

beforeEach(() => signIn())

test.each([
  ['?returnVoiceScene=plaza&returnVoiceContextId=r1', '去支付', '30', /amount=18$/],
  [
    '?returnVoiceScene=report_dialogue&returnVoiceContextId=r1',
    '购买这份报告的续聊包',
    'r1:R20',
    /amount=9.9&returnVoiceScene=report_dialogue&returnVoiceContextId=r1$/,
  ],
])('the packs at "%s" are ordered and taken to payment', async (query, button, targetId, paying) => {
  await visit(topup + query)
  await tap(button)
  await expect.poll(currentPagePath).toMatch(paying)
  expect(orders.records.at(-1)).toMatchObject({ type: 'VOICE_MINUTES', targetId })
})

test('a minute’s price keeps its fraction', async () => {
  await visit(topup)
  await screen.findByText(/折合 0.6 元\/分钟/)
})

test('a course’s minutes cost coins, and serve that course alone', async () => {
  await visit(`${topup}?returnVoiceScene=course_assistant&returnVoiceContextId=1001`)
  await tap('确认币购／核对原购买')
  await tap('确认')
  await expect.poll(() => [countMinutes(readerId, '1001'), countMinutes(readerId)]).toEqual([36, 26])
})

test('a server without the packs is not tried again', async () => {
  refuseNext('GET /voice/topup/packs', new Refusal('Cannot GET /voice/topup/packs'))
  await visit(topup)
  await screen.findByText('语音时长充值暂未开放，请稍后再来')
  expect(screen.queryByRole('button', { name: '重试' })).toBeNull()
})

test('a membership that has been paid meanwhile is not ordered again', async () => {
  await visit('/pkg-agent/agent/yunzhu-member?recordId=r1%3Alove')
  await tap('开通 ¥68')
  await expect.poll(currentPagePath).toMatch(/amount=68&returnRecordId=r1%3Alove$/)
  const order = orders.records.at(-1)!
  goBack()
  await expect.poll(currentPagePath).toContain('yunzhu-member')
  markPaid(order, 'ALIPAY', 't1')
  await tap(/¥68$/)
  await screen.findByRole('button', { name: '续费 ¥68' })
  expect(orders.records.at(-1)).toBe(order)
})
