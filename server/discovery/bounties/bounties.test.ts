import { memberId, newcomerId, readerId } from '@server/base/accounts'
import { finishTask, tasks } from '@server/base/later'
import { countGivenCoins, getCoins } from '@server/payments/coins'
import { callAs } from '@server/testing/callAs'
import { afterEach, expect, test, vi } from 'vitest'
import { hour } from './bountyRecord'

afterEach(() => void vi.useRealTimers())

const [asker, answerer, other] = [readerId, newcomerId, memberId]
const question = { title: '问'.repeat(10), description: '详'.repeat(20), bountyCoin: 60, category: 'GENERAL' }
const reply = { answer: '答'.repeat(20) }
const letPass = (hours: number) => vi.setSystemTime(Date.now() + hours * hour)

async function post() {
  const { data } = await callAs(asker, 'POST /bounty/questions', { ...question, requestId: 'the-same-wish' })
  return async (userId: string, step: string) =>
    (await callAs(userId, `POST /bounty/questions/${data.id}/${step}`, reply)).message
}

test('the coins are held once and paid once, however often each step is sent', async () => {
  await post()
  const act = await post()
  expect(getCoins(asker)).toBe(40)
  for (const step of ['claim', 'claim', 'answer', 'claim', 'answer'])
    expect(await act(answerer, step)).toBe('success')
  expect(await act(asker, 'refund')).toBe('已有回答的悬赏不能撤销')
  await act(asker, 'settle')
  await act(asker, 'settle')
  letPass(49)
  await act(asker, 'refund')
  expect([getCoins(asker), getCoins(answerer)]).toEqual([40, 160])
})

test('an answer that nobody adopts is adopted after a week, and a gift of coins stays one', async () => {
  const act = await post()
  await act(answerer, 'claim')
  await act(answerer, 'answer')
  letPass(7 * 24 - 1)
  expect((await callAs(asker, 'GET /coin/balance')).data.balance).toBe(40)
  expect(getCoins(answerer)).toBe(100)
  letPass(2)
  await callAs(asker, 'GET /coin/balance')
  expect([getCoins(answerer), countGivenCoins(answerer)]).toEqual([160, 100])
})

test('each step is for one role alone', async () => {
  const act = await post()
  expect(await act(asker, 'claim')).toBe('不能回答自己发布的悬赏')
  await act(answerer, 'claim')
  for (const step of ['claim', 'answer']) expect(await act(other, step)).toBe('该悬赏已被其他答主抢答')
  for (const step of ['settle', 'refund']) expect(await act(answerer, step)).toBe('只有提问者可以这样做')
  expect(await act(asker, 'settle')).toBe('该悬赏没有可采纳的回答')
})

test('a claim that runs out opens the question again', async () => {
  const act = await post()
  await act(answerer, 'claim')
  letPass(13)
  expect(await act(answerer, 'answer')).toContain('抢答已超时')
  expect(await act(other, 'claim')).toBe('success')
})

test('a claimed bounty whose end is brought forward at the desk is returned, and cannot be paid as well', async () => {
  const act = await post()
  await act(answerer, 'claim')
  for (const task of tasks.records.values()) if (task.title.includes(question.title)) finishTask(task)
  expect(await act(answerer, 'answer')).toBe('该悬赏已结束，无法回答')
  await act(asker, 'settle')
  expect([getCoins(asker), getCoins(answerer)]).toEqual([100, 100])
})

test.each([
  ['withdrawn', 0],
  ['run out', 48],
])('the coins of a bounty that is %s come back once', async (_, hours) => {
  const act = await post()
  if (hours) letPass(hours)
  else await act(asker, 'refund')
  expect((await callAs(asker, 'GET /coin/balance')).data.balance).toBe(100)
  letPass(48)
  await act(asker, 'refund')
  expect(await act(answerer, 'claim')).toBe('该悬赏已结束，无法回答')
  expect(getCoins(asker)).toBe(100)
})
