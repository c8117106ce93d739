import { app } from '@server/app'
import {
  calligrapherId,
  findAccount,
  newcomerId,
  practitionerId,
  readerId,
  startSession,
} from '@server/base/accounts'
import { finishTask, tasks } from '@server/base/later'
import { sumLedger } from '@server/base/ledger'
import { moveRights } from '@server/base/rights'
import { findRefundable, reckonIncome } from '@server/orders/afterSales/refundable'
import { markPaid, orders, refundOrder } from '@server/orders/orders'
import { callAs } from '@server/testing/callAs'
import { payWhatWaits } from '@server/testing/payWhatWaits'
import { expect, onTestFinished, test, vi } from 'vitest'

/** The teacher on one phone. */
function signIn() {
  const headers = { Authorization: `Bearer ${startSession(practitionerId).accessToken}` }
  const post = async (path: string, body: object) =>
    (
      await app.request(`/api/v1/users/${path}`, { method: 'POST', headers, body: JSON.stringify(body) })
    ).json()
  return {
    verify: (password = '246810') => post('me/payment-password/verify', { password }),
    withdraw: (amount: unknown, requestId = crypto.randomUUID()) =>
      post('wallet/withdraw', { amount, method: 'wechat', account: {}, requestId }),
  }
}

const film = { sourceContentType: 'VIDEO', sourceContentId: '3015' }

const income = () => sumLedger(practitionerId, 'income')
const read = async (userId: string, path: string) => (await callAs(userId, `GET ${path}`)).data

function passMinutes(minutes: number) {
  vi.setSystemTime(Date.now() + minutes * 60_000)
  onTestFinished(() => void vi.useRealTimers())
}

test('a verified password pays out once, soon, and on the phone that gave it', async () => {
  const [phone, other] = [signIn(), signIn()]
  await phone.verify()
  const answers = [await other.withdraw(100), await phone.withdraw(100), await phone.withdraw(100)]
  await phone.verify()
  passMinutes(6)
  answers.push(await phone.withdraw(100))
  expect(answers.map(({ code }) => code)).toEqual([403, 200, 403, 403])
  expect(income()).toBe(4760.4)
})

test('WeChat pays nobody whom it does not know', async () => {
  const phone = signIn()
  await phone.verify()
  findAccount(practitionerId)!.identities = {}
  expect(await phone.withdraw(100)).toMatchObject({ code: 400, message: expect.stringContaining('绑定微信') })
  expect(income()).toBe(4860.4)
})

test('five wrong passwords lock the right one out for a while', async () => {
  for (let tries = 0; tries < 5; tries++) await signIn().verify('000000')
  expect((await signIn().verify()).message).toContain('已锁定')
  passMinutes(31)
  expect((await signIn().verify()).code).toBe(200)
})

test.each(['abc', -100, 9.99, 100.001, 2000, 4860.41, 1e21])('%s is not paid out', async (amount) => {
  const phone = signIn()
  await phone.verify()
  expect([(await phone.withdraw(amount)).code, income()]).toEqual([400, 4860.4])
})

test.each([
  ['goods from a film', calligrapherId, { targetId: '5003', addressId: '601', ...film }],
  ['a course', practitionerId, { type: 'COURSE', targetId: '1001' }],
  ['a circle', practitionerId, { type: 'CIRCLE_JOIN', targetId: '101' }],
])(
  '%s: what a refund can take back stays in the wallet until nobody can ask for it',
  async (_, id, thing) => {
    const before = reckonIncome(id).pending
    const { data } = await callAs(readerId, 'POST /shop/orders', { amount: 1, ...thing })
    const order = orders.records.find((one) => one.id === data.id)!
    markPaid(order, 'WECHAT', 'paid')
    if (order.type === 'PRODUCT') Object.assign(order, { status: 'COMPLETED', completedAt: order.paidAt })
    const { available, pending } = reckonIncome(id)
    expect(pending).toBeGreaterThan(before)

    const convert = async (amountRmb: number) =>
      (await callAs(id, 'POST /users/wallet/convert-to-coin', { amountRmb, requestId: crypto.randomUUID() }))
        .code
    expect(await convert(Math.floor(available) + 1)).toBe(400)
    if (available >= 1) await convert(Math.floor(available))
    const now = Date.now()
    vi.setSystemTime(now + 366 * 86_400_000)
    expect(findRefundable(order)).toBe(0)
    vi.setSystemTime(now)
    onTestFinished(() => void vi.useRealTimers())
    refundOrder(order)
    expect(reckonIncome(id).earned).toBeGreaterThanOrEqual(0)
  },
)

test('a withdrawal is paid in the end, or comes back', async () => {
  const phone = signIn()
  for (const amount of [100, 200]) {
    await phone.verify()
    await phone.withdraw(amount)
  }
  finishTask([...tasks.records.values()].find(({ title }) => title.includes('¥200'))!, '户名不符')
  const states = async () => (await read(practitionerId, '/users/wallet/withdrawals')).list.slice(0, 2)
  passMinutes(1)
  expect(await states()).toMatchObject([
    { status: 'REJECTED', reviewNote: '户名不符' },
    { needConfirm: true },
  ])
  passMinutes(1)
  expect([(await states())[1].status, income()]).toEqual(['PAID', 4760.4])
})

test('points are earned once a day and spent once a request; the coins they buy add up', async () => {
  const before = (await read(readerId, '/users/me/points')).balance
  await callAs(readerId, 'POST /users/me/checkin')
  await callAs(readerId, 'POST /users/me/checkin')
  for (const requestId of ['first-request', 'first-request', 'second-request'])
    await callAs(readerId, 'POST /users/me/points/exchange', { productId: '4', requestId })
  const { transactions } = await read(readerId, '/users/wallet/transactions')
  expect(await read(readerId, '/users/wallet/balance')).toMatchObject({
    coin: 200,
    points: before + 11 - 1000, // more on the seventh day in a row
  })
  expect(transactions[0].balanceAfter).toBe(200)
})

async function buyMembership(userId: string, targetId: string) {
  const { data, message } = await callAs(userId, 'POST /shop/orders', { type: 'MEMBER', targetId, amount: 1 })
  if (!data) return message
  await callAs(userId, `POST /shop/orders/${data.id}/pay/native`)
  payWhatWaits()
}

test('a renewal adds to what is left, a refund takes it back, and a lifetime is never cut short', async () => {
  const days = async () => (await read(readerId, '/member/status')).remainingDays
  await buyMembership(readerId, 'MONTHLY')
  const month = await days()
  await buyMembership(readerId, 'YEARLY')
  expect(await days()).toBeGreaterThanOrEqual(month + 365)
  expect((await read(readerId, '/users/me/points')).todayEarned).toBeGreaterThanOrEqual(300)
  refundOrder(orders.records.at(-1)!)
  expect(await read(readerId, '/member/status')).toMatchObject({
    memberLevel: 'MONTHLY',
    remainingDays: month,
  })
  expect(await buyMembership(practitionerId, 'MONTHLY')).toContain('终身会员')
})

test('a membership goes along when purchases move to another account', async () => {
  await buyMembership(newcomerId, 'YEARLY')
  moveRights(newcomerId, readerId)
  expect([newcomerId, readerId].map((id) => findAccount(id)?.memberLevel)).toEqual(['NONE', 'YEARLY'])
})
