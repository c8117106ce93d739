import { sessions } from '@server/agents/voice/sessions'
import { refuseNext } from '@server/app'
import { merchantId, newcomerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { addCoins, getCoins } from '@server/payments/coins'
import { screen } from '@testing-library/dom'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { currentPagePath, redirectPage } from '@/core/navigation/navigation'
import { cutRoad, holdRoad } from '@/testing/cutRoad'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const address = '/pkg-agent/agent/yunzhu-voice'
const tap = async (name: string) => (await screen.findByRole('button', { name })).click()
const listNew = () => sessions.records.filter(({ clientRequestId }) => clientRequestId)

async function leave() {
  redirectPage('/pkg-agent/agent/yunzhu-voice-history')
  await screen.findByText('云竹语音记录')
}

beforeEach(() => signIn())
afterEach(() => vi.useRealTimers())

test('a start whose answer is lost is found again, and leaving ends it', async () => {
  await visit(address)
  cutRoad('POST /voice/sessions', 'back')
  await tap('开始')
  await tap('重试')
  await screen.findByText('已接通')
  await leave()
  await expect.poll(listNew).toMatchObject([{ status: 'ended', endReason: 'page_exit' }])
})

test('a start that is answered after the page has gone is ended', async () => {
  await visit(address)
  const held = holdRoad('POST /voice/sessions')
  await tap('开始')
  const letGo = await held
  await leave()
  letGo()
  await expect.poll(listNew).toMatchObject([{ status: 'ended', endReason: 'page_exit' }])
})

test('without minutes the packs are offered, and the next try is a new one', async () => {
  signIn(newcomerId)
  addCoins(newcomerId, -getCoins(newcomerId))
  await visit(address)
  await tap('开始')
  await screen.findByRole('button', { name: '查看分钟套餐' })
  addCoins(newcomerId, 60)
  await tap('重试')
  await screen.findByText('已接通')
})

test('input puts off the idle end, which is shown though the server cannot be told', async () => {
  signIn(merchantId)
  await visit(address)
  await screen.findByText('准备好了')
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] })
  await tap('开始')
  await screen.findByText('模拟会话已建立')
  await vi.advanceTimersByTimeAsync(50_000)
  screen.getByText('10 秒内没有新的输入将自动结束')
  await tap('模拟说一句')
  await vi.advanceTimersByTimeAsync(59_000)
  screen.getByText('01:49')
  cutRoad(`POST /voice/sessions/${listNew()[0].id}/end`, 'there')
  await vi.advanceTimersByTimeAsync(1000)
  await screen.findByText('挂断请求没有送达，系统会在超时后自动结束本次通话')
})

test.each([
  ['', '/pkg-agent/agent/main'],
  ['?fallback=https%3A%2F%2Fevil.example', '/pkg-agent/agent/main'],
  ['?scene=classic_companion&fallback=%252Fpkg-agent%252Fagent%252Fhistory', '/pkg-agent/agent/history'],
])('without the service, "%s" goes on in writing at %s', async (query, target) => {
  refuseNext('GET /voice/capabilities', new Refusal('请求的接口不存在', 404, 404))
  await visit(address + query)
  await tap('用文字和云竹聊')
  await expect.poll(currentPagePath).toBe(target)
})
