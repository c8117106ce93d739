import { findAccount, hasRole, readerId, stationMasterId } from '@server/base/accounts'
import { fellows } from '@server/base/fellows'
import { listNotifications } from '@server/base/notify'
import { bindCustomer } from '@server/business/partners/customers'
import { findOperatorOf } from '@server/business/partners/operators'
import { operatorPlan } from '@server/business/partners/plans'
import { findQuotation } from '@server/classics/quotations'
import { addOrder, markPaid, orders, refundOrder } from '@server/orders/orders'
import { callAs } from '@server/testing/callAs'
import { expect, onTestFinished, test, vi } from 'vitest'
import { standingTopics } from './topics'

const desk = '/station/operator-dashboard'
const [masterId, otherMasterId] = fellows.map(({ id }) => id)
const day = 86_400_000

const read = async (userId: string, address: string) => (await callAs(userId, `GET ${address}`)).data

function passDays(days: number) {
  vi.setSystemTime(Date.now() + days * day)
  onTestFinished(() => void vi.useRealTimers())
}

/** The reader, as a customer of 听雪书房. */
function buyGoods(amount: number) {
  bindCustomer(readerId, 'TINGXUE')
  const order = addOrder(findAccount(readerId)!, {
    type: 'PRODUCT',
    targetId: '5001',
    title: '墨',
    cover: '',
    amount,
  })
  markPaid(order, 'WECHAT', order.id)
  return order
}

async function buyPlan(userId: string) {
  const { data } = await callAs(userId, 'POST /shop/orders', {
    type: 'OPERATOR',
    targetId: operatorPlan.level,
  })
  markPaid(orders.records.find(({ id }) => id === data.id)!, 'WECHAT', data.id)
}

const publish = (terms: object, userId = stationMasterId) =>
  callAs(userId, `POST ${desk}/team-tasks`, {
    title: '荐课',
    type: 'SALES',
    targetValue: 300,
    deadline: new Date(Date.now() + 5 * day).toISOString(),
    ...terms,
  })

const readMyTask = async (id: string, userId = masterId) =>
  (await read(userId, '/station/dashboard/team-tasks/my')).items.find(
    ({ taskId }: { taskId: string }) => taskId === id,
  )

test('the plan opens the role and a station of one’s own, and a renewal loses no day', async () => {
  await buyPlan(readerId)
  const first = await read(readerId, `${desk}/my`)
  expect(first).toMatchObject({ status: 'ACTIVE', usedQuota: 1, stationCount: 0 })
  expect(['OPERATOR', 'STATION_MASTER'].map((role) => hasRole(findAccount(readerId)!, role))).toEqual([
    true,
    true,
  ])

  await buyPlan(readerId)
  const { id, expireAt } = await read(readerId, `${desk}/my`)
  expect(id).toBe(first.id)
  expect(Date.parse(expireAt) - Date.parse(first.expireAt)).toBeGreaterThan(364 * day)
  expect(await read(readerId, '/station/my')).toMatchObject({ status: 'ACTIVE', expireAt })
})

test('no payment lifts a ban', async () => {
  findOperatorOf(stationMasterId)!.isDisabled = true
  const { message } = await callAs(stationMasterId, 'POST /shop/orders', {
    type: 'OPERATOR',
    targetId: operatorPlan.level,
  })
  expect(message).toContain('已被平台停用')
})

test('a customer’s order shows in the team’s figures, the trend and the funnel, until it is refunded', async () => {
  vi.setSystemTime(Date.now())
  onTestFinished(() => void vi.useRealTimers())
  async function readFigures() {
    const overview = await read(stationMasterId, `${desk}/overview`)
    const { trends } = await read(masterId, '/station/dashboard/trends')
    const { buyers } = await read(masterId, '/track/funnel?days=30')
    const bonus = (await read(stationMasterId, `${desk}/my`)).monthEarning
    return [overview.monthTeamAmount, overview.monthTeamEarned, bonus, trends.at(-1).earned, buyers]
  }
  const before = await readFigures()
  const order = buyGoods(400)
  expect((await readFigures()).map((figure, index) => Math.round(figure - before[index]))).toEqual([
    400, 30, 3, 30, 1,
  ])
  expect(listNotifications(stationMasterId)[0].content).toContain('团队管理奖为 ¥3')
  refundOrder(order)
  expect(await readFigures()).toEqual(before)
})

test('a task counts what happens while it runs, and both sides see the same', async () => {
  buyGoods(1000)
  passDays(1)
  const { id } = (await publish({})).data
  buyGoods(200)
  expect(await readMyTask(id)).toMatchObject({ currentValue: 200, operatorName: '守拙书友会' })
  expect((await readMyTask(id)).completedAt).toBeUndefined()
  buyGoods(100)
  await callAs(stationMasterId, `PUT ${desk}/team-tasks/${id}/close`)
  passDays(1)
  buyGoods(50)

  const [task] = (await read(stationMasterId, `${desk}/team-tasks`)).items
  expect(task).toMatchObject({ status: 'CLOSED', total: 5, completedCount: 1, completionRate: 20 })
  expect(task.progresses[0]).toMatchObject({ stationName: '听雪书房', currentValue: 300 })
  expect(await readMyTask(id)).toMatchObject({ status: 'CLOSED', currentValue: 300 })
})

test.each([
  [{ desc: '第一名奖励 500 元' }, '不得承诺现金奖励'],
  [{ title: '拉新领红包' }, '不得承诺现金奖励'],
  [{ targetValue: 2.5 }, '正整数'],
  [{ type: 'constructor' }, '任务类型'],
  [{ deadline: '2020-01-01' }, '截止日期'],
])('the task %j is refused', async (terms, words) => {
  expect((await publish(terms)).message).toContain(words)
})

test('a master marks only an open task of their own team that the server cannot count', async () => {
  const complete = async (id: string, userId = masterId) =>
    (await callAs(userId, `PUT /station/dashboard/team-tasks/${id}/complete`)).message
  expect(await complete('task-2')).toContain('自动结算')
  expect(await complete('task-3', stationMasterId)).toBe('任务不存在')
  await complete('task-3')
  expect((await readMyTask('task-3')).completedAt).toBeTruthy()
  passDays(4)
  expect(await complete('task-3', fellows[3].id)).toBe('任务已截止')
})

test('nobody reads or addresses another’s team', async () => {
  expect((await callAs(otherMasterId, `GET ${desk}/my/stations`)).message).toBe('您还不是运营商')
  await buyPlan(readerId)
  expect(await read(readerId, `${desk}/my/stations`)).toEqual([])
  expect(await read(readerId, `${desk}/team-tasks`)).toEqual({ items: [] })
  expect((await callAs(readerId, `PUT ${desk}/team-tasks/task-2/close`)).message).toBe('任务不存在')
  expect((await callAs(readerId, `POST ${desk}/dormant/remind`, { stationIds: ['9006'] })).message).toContain(
    '自己团队',
  )
})

test('a station is reminded once a day', async () => {
  const remind = async (...stationIds: string[]) =>
    (await callAs(stationMasterId, `POST ${desk}/dormant/remind`, { stationIds })).data
  passDays(0)
  expect(await remind('9006')).toEqual({ sent: 1, skipped: 0 })
  expect(await remind('9006', '9007')).toEqual({ sent: 1, skipped: 1 })
  passDays(1)
  expect(await remind('9006')).toEqual({ sent: 1, skipped: 0 })
  expect(listNotifications(fellows[4].id).filter(({ title }) => title.includes('守拙书友会'))).toHaveLength(2)
})

test('copy ends with the station’s link, differs when asked again, and runs out for the month', async () => {
  passDays(0)
  const [{ title: topic }] = (await read(masterId, '/ai/marketing/today-topics')).topics
  const write = () => callAs(masterId, 'POST /ai/marketing/moments', { topic })
  const [first, second] = [(await write()).data, (await write()).data]
  expect(first.content).toMatch(/\/h5\/s\/TINGXUE$/)
  expect(second.content).not.toBe(first.content)
  for (let used = second.monthlyUsed; used < second.monthlyLimit; used++) await write()
  expect((await write()).message).toContain('额度已用完')
})

test('every quotation of the topics stands in the book that it names', async () => {
  for (const { words, source } of standingTopics.flatMap(({ angles }) => angles))
    expect.soft((await findQuotation(words, source))?.source ?? '', words).toContain(source)
})

test('an expired operator is advised to renew, and not to hand out invitations that would be refused', async () => {
  const listDeeds = async () =>
    (await read(stationMasterId, '/advisor/insights?roleType=OPERATOR')).insights.map(
      ({ actions }: { actions: { label: string }[] }) => actions[0].label,
    )
  expect(await listDeeds()).toContain('邀请站长')
  findOperatorOf(stationMasterId)!.expireAt = '2020-01-01T00:00:00.000Z'
  expect(await listDeeds()).toContain('去续费')
  expect(await listDeeds()).not.toContain('邀请站长')
})
