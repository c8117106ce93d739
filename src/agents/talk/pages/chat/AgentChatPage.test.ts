import { refuseNext } from '@server/app'
import { newcomerId, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { getCoins } from '@server/payments/coins'
import { callAs } from '@server/testing/callAs'
import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { makeUsageTicketKey } from '@/agents/talk/usageTicket'
import { appHidden } from '@/platform/appVisibility'
import { storage } from '@/platform/storage'
import { cutRoad, holdAnswer } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

vi.setConfig({ testTimeout: 20_000 })

const trainer = 'b1000001-0000-0000-0000-000000000010'
const chat = `POST /bots/${trainer}/chat`
const ticketKey = makeUsageTicketKey(trainer, readerId, 'PRODUCTION')
const see = (text: string | RegExp) => screen.findByText(text, undefined, { timeout: 10_000 })

async function ask(question = '给我一道练习') {
  await fill('输入您的问题...', question)
  await press('发送')
}

/** At an agent whose next question costs coins; answers how many have been spent since. */
async function openPaidChat() {
  signIn()
  for (let use = 0; use < 3; use++) await callAs(readerId, chat, { query: '五行' })
  const coins = getCoins(readerId)
  await visit(`/agent/${trainer}`)
  await see('无套餐或已超额，6币/次')
  return () => coins - getCoins(readerId)
}

test.each([
  ['back', /原请求已完成，实际扣6币/, 6],
  ['there', /原请求已释放，未再次生成/, 0],
] as const)('cut on the way %s, the retry only asks what became of it', async (where, outcome, coins) => {
  const spent = await openPaidChat()
  cutRoad(chat, where)
  await ask()
  await see('点击重试')
  expect(storage.get(ticketKey)).toMatchObject({ state: 'PENDING' })
  await press('点击重试')
  await see(outcome)
  expect([spent(), storage.get(ticketKey)]).toMatchObject([coins, { state: 'COMPLETED' }])
})

test('an answer that was lost, and paid for, is shown by the retry', async () => {
  await openPaidChat()
  cutRoad(chat, 'back')
  await ask('谦卦讲什么？')
  await press('点击重试')
  await see(/讲谦虚/)
  await see(/原请求已完成，实际扣6币/)
})

test('a question whose answer stands in the talk does not wait in the field to be paid once more', async () => {
  await openPaidChat()
  cutRoad(chat, 'back')
  await ask()
  await see('点击重试')
  await visit(`/agent/${trainer}`)
  await see('给我一道练习')
  await ask()
  await see(/原请求已完成，实际扣6币/)
  expect(screen.getByPlaceholderText<HTMLTextAreaElement>('输入您的问题...').value).toBe('')
})

test.each<[string, () => unknown, string]>([
  [
    'a damaged ticket',
    () => storage.set(ticketKey, { requestId: 'abc', state: 'PENDING' }),
    '原计量记录待核，请保留应用数据',
  ],
  ['an unreadable ticket', () => localStorage.setItem(ticketKey, '{'), '原计量记录待核，请保留应用数据'],
  [
    'a device that keeps nothing',
    () => vi.spyOn(storage, 'set').mockImplementation(() => {}),
    '无法保存本次计量号，尚未开始请求',
  ],
])('with %s nothing is sent', async (_, arrange, text) => {
  const spent = await openPaidChat()
  arrange()
  await ask()
  await see(text)
  expect(spent()).toBe(0)
})

test('a question that is left before it has gone costs nothing and leaves no ticket', async () => {
  const spent = await openPaidChat()
  await ask()
  expect(storage.get(ticketKey)).toBeDefined()
  appHidden.emit()
  expect(storage.get(ticketKey)).toBeUndefined()
  await see(/本次回答结果待核/)
  await new Promise((resolve) => setTimeout(resolve, 700))
  expect(spent()).toBe(0)
})

test('the next account sees neither the talk nor its late answer', async () => {
  await openPaidChat()
  const reached = holdAnswer(chat)
  await ask()
  const letGo = await reached
  signIn(newcomerId)
  letGo()
  await see('账号已变化，请返回后重新进入')
  expect(screen.queryByRole('log')).toBeNull()
  expect(storage.get(ticketKey)).toMatchObject({ state: 'PENDING' })
})

test('nothing is asked until the earlier conversation is back, and then that goes on', async () => {
  signIn()
  await callAs(readerId, chat, { query: '五行' })
  refuseNext('GET /bots/my-conversations', new Refusal('忙'))
  await visit(`/agent/${trainer}`)
  await see(/历史会话恢复失败/)
  await ask()
  await see('历史会话尚未恢复，请先重试')
  await press('重试恢复')
  await see(/木、火、土、金、水，指五种性质/)
  await press('发送')
  await see('免费试用剩 1 次')
  expect((await callAs(readerId, 'GET /bots/my-conversations')).data[0]).toMatchObject({ messageCount: 4 })
})
