import {
  classicistId,
  geomancerId,
  memberId,
  newcomerId,
  practitionerId,
  readerId,
} from '@server/base/accounts'
import { sumLedger } from '@server/base/ledger'
import { erasePersonalData } from '@server/base/personalData'
import { needCircle } from '@server/circles/browse/circles'
import { findMember } from '@server/circles/browse/memberships'
import { addCoins, getCoins, spendCoins } from '@server/payments/coins'
import { callAs } from '@server/testing/callAs'
import { afterEach, expect, test, vi } from 'vitest'
import { roundPrice } from '@/core/format'
import { readPrices } from './experts'
import { hour } from './questionRecord'

afterEach(() => void vi.useRealTimers())

const [asker, expert, other] = [readerId, classicistId, newcomerId]
const wish = {
  circleId: '103',
  answererId: expert,
  questionTitle: '何谓忠恕',
  question: '请分别说说。',
  priceCoin: 30,
  requestId: 'the-same-wish',
}
const letPass = (hours: number) => vi.setSystemTime(Date.now() + hours * hour)

async function ask(given = {}) {
  const { id } = (await callAs(asker, 'POST /question/ask', { ...wish, ...given })).data
  return {
    act: async (userId: string, step: string) =>
      (await callAs(userId, `POST /question/${id}/${step}`, { answer: '尽己与推己。', reason: '不便作答' }))
        .message,
    read: (userId?: string) => callAs(userId, `GET /question/${id}`),
  }
}

test('question and peek are paid once and shared out once, however often each step is sent', async () => {
  const incomes = () => [expert, asker].map((id) => Math.round(sumLedger(id, 'income') * 100))
  const before = incomes()
  addCoins(other, 100)
  spendCoins(other, 100) // what was given went first
  await ask()
  readPrices('103', expert).questionPriceCoin = 50
  const { act } = await ask()
  expect(await act(other, 'peek')).toBe('该问题还没有回答，不能围观')
  for (const [userId, step] of [
    [expert, 'answer'],
    [expert, 'answer'],
    [other, 'peek'],
    [other, 'peek'],
    [asker, 'peek'],
  ])
    expect(await act(userId, step)).toBe('success')
  expect(await act(expert, 'reject')).toBe('该问题已回答')
  letPass(49)
  await callAs(undefined, 'GET /question')
  expect([asker, other].map(getCoins)).toEqual([70, 97])
  expect(incomes().map((cents, place) => cents - before[place])).toEqual([240 + 9, 9])
})

test('coins that were a gift bring nobody an income', async () => {
  const incomes = () => [expert, asker].map((id) => sumLedger(id, 'income'))
  const before = incomes()
  addCoins(asker, 20, { givenCoin: 20 })
  const { act, read } = await ask()
  await act(expert, 'answer')
  await act(other, 'peek')
  expect((await read(expert)).data.givenCoin).toBe(20)
  expect(incomes().map((income, place) => roundPrice(income - before[place]))).toEqual([0.8, 0])
})

test('the same words under another key are paid for again only once the first question is over', async () => {
  const { act } = await ask()
  await ask({ requestId: 'from-another-tab' })
  expect(getCoins(asker)).toBe(70)
  await act(expert, 'answer')
  await ask({ requestId: 'asked-once-more' })
  expect(getCoins(asker)).toBe(40)
})

test('an expert is listed with the limit that holds, and in a private circle for its members only', async () => {
  readPrices('103', expert).questionTimeoutHours = 168
  const { read } = await ask()
  needCircle('103').isPrivate = true
  const listLimits = async (userId?: string) =>
    (await callAs(userId, 'GET /circles/experts/discover')).data.flatMap((offer: Record<string, unknown>) =>
      offer.circleId === '103' && offer.userId === expert ? offer.questionTimeoutHours : [],
    )
  expect([await listLimits(asker), await listLimits()]).toEqual([[48], []])
  expect((await read()).message).toContain('未公开')
})

test('an answer reaches only who has paid for it, in lists too', async () => {
  const { act, read } = await ask()
  await act(expert, 'answer')
  spendCoins(other, 98)
  expect(await act(other, 'peek')).toBe('国学币余额不足')
  for (const userId of [other, undefined])
    expect(JSON.stringify([await read(userId), await callAs(userId, 'GET /question')])).not.toContain(
      '尽己与推己',
    )
  expect((await read(asker)).data).toMatchObject({
    answer: '尽己与推己。',
    answerLocked: false,
    peekCount: 0,
  })
})

test('a private question is for its two parties, and only its expert acts on it', async () => {
  const { act, read } = await ask({ isPublic: false })
  expect([(await read(other)).code, await act(asker, 'answer')]).toEqual([403, '只有被提问的达人可以这样做'])
  for (const list of ['question', 'question/my'])
    expect((await callAs(other, `GET /${list}?askerId=${asker}&isPublic=false`)).data.total).toBe(0)
})

test('a declined question is refunded once, and its reason is for the asker', async () => {
  const { act, read } = await ask()
  await act(expert, 'reject')
  expect([await act(expert, 'reject'), await act(expert, 'answer')]).toEqual([
    'success',
    '该问题已退款，不能再处理',
  ])
  expect([(await read(asker)).data.answer, (await read(other)).data.answer]).toEqual(['不便作答', undefined])
  expect(getCoins(asker)).toBe(100)
})

test.each([
  [24, 24],
  [72, 48],
])(
  'with a limit of %i hours the coins are back after %i, though nobody looks at the question',
  async (limit, hours) => {
    readPrices('103', expert).questionTimeoutHours = limit
    await ask()
    const balanceAfter = async (more: number) => {
      letPass(more)
      await callAs(undefined, 'GET /coin/tiers')
      return getCoins(asker)
    }
    expect([await balanceAfter(hours - 0.1), await balanceAfter(0.2)]).toEqual([70, 100])
  },
)

test('the coins come back when the expert deletes their account', async () => {
  await ask()
  erasePersonalData(expert)
  expect(getCoins(asker)).toBe(100)
})

test.each<[string, object, (() => unknown)?]>([
  ['不能向自己提问', { answererId: asker }],
  ['请先加入圈子', { circleId: '102', answererId: geomancerId, priceCoin: 50 }],
  ['达人报价已变化，请重新确认', { priceCoin: 1 }],
  ['该达人暂未开放付费提问', {}, () => Object.assign(findMember('103', expert) ?? {}, { role: 'MEMBER' })],
  ['国学币余额不足', { priceCoin: 500 }, () => (readPrices('103', expert).questionPriceCoin = 500)],
])('a question is refused with %s, and costs nothing', async (message, given, prepare) => {
  prepare?.()
  expect((await callAs(asker, 'POST /question/ask', { ...wish, ...given })).message).toBe(message)
  expect(getCoins(asker)).toBe(100)
})

test.each([
  [practitionerId, '9801/rate', '只有发起方可以评价'],
  [readerId, '9801/dispute', '通话记录不存在'],
  [memberId, '9805/rate', '只有已完成的通话可以评价'],
  [memberId, '9806/rate', '本次通话已评价'],
  [memberId, '9806/dispute', '通话结束 24 小时内可申诉'],
  [practitionerId, '9804/dispute', '本次通话已有申诉'],
  [practitionerId, '9801/dispute', 'success'],
])('of the calls, %s gets for %s: %s', async (userId, step, message) => {
  expect(
    (await callAs(userId, `POST /consult-calls/${step}`, { rating: 2, reason: '时长不对' })).message,
  ).toBe(message)
})
