import { merchantId, poetId, practitionerId, readerId } from '@server/base/accounts'
import { resetRecords } from '@server/base/records'
import { markPaid, orders } from '@server/orders/orders'
import { callAs } from '@server/testing/callAs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { CrmReminder } from '@/workspace/clients/client'

const ask = async (call: string, body?: object, userId = practitionerId) =>
  (await callAs(userId, call, body)).data
const listReminders = async (userId = practitionerId): Promise<CrmReminder[]> =>
  (await ask('GET /crm/reminders', undefined, userId)).items

beforeEach(() => {
  vi.setSystemTime(new Date(2026, 6, 20, 12))
  resetRecords()
})
afterEach(() => vi.useRealTimers())

test('nobody else reads or changes a client, a reminder, a case or an entry', async () => {
  const [{ id }] = await listReminders()
  for (const call of [
    'GET /crm/clients/client-1',
    'PUT /crm/clients/client-1',
    'DELETE /crm/clients/client-1',
    'POST /crm/clients/client-1/serve-logs',
    `POST /crm/reminders/${id}/draft`,
    `PUT /crm/reminders/${id}/done`,
    'PUT /practitioner/cases/practice-case-1',
    'DELETE /practitioner/cases/practice-case-1',
    'DELETE /practitioner/ledger/income-1',
  ])
    expect([call, (await callAs(readerId, call)).code, (await callAs(undefined, call)).code]).toEqual([
      call,
      404,
      401,
    ])
  expect((await ask('GET /crm/clients', undefined, readerId)).items).toEqual([])
  const borrowed = { title: '借来的', category: 'bazi', reportId: 'wr-1' }
  expect((await callAs(readerId, 'POST /practitioner/cases', borrowed)).code).not.toBe(200)
})

test('lists hold neither a whole number, however short, nor a birthday', async () => {
  await ask('POST /crm/clients', { name: '门房', phone: '876543' })
  const list = JSON.stringify(await ask('GET /crm/clients'))
  expect(list).toContain('138****0007')
  expect(list).not.toMatch(/13800000007|876543|1989-04-22/)
})

test('an update keeps what it leaves out and clears what it sends empty', async () => {
  const changed = await ask('PUT /crm/clients/client-2', { name: '苏老师', phone: '' })
  expect(changed).toMatchObject({ name: '苏老师', phone: '', birthPlace: '苏州' })
  expect((await callAs(practitionerId, 'PUT /crm/clients/client-2', { birth: '1989-02-30' })).message).toBe(
    '生辰不是有效的日期',
  )
})

test('a service, also when it is sent twice, counts once, wakes the client and ends the follow-up', async () => {
  expect(await ask('GET /crm/clients/client-8')).toMatchObject({
    tier: 'DORMANT',
    reminders: [{ kind: 'REPURCHASE' }],
  })
  const log = { type: 'consult', amount: 1700.1, summary: '问新居', requestId: 'one-form' }
  await ask('POST /crm/clients/client-8/serve-logs', log)
  await ask('POST /crm/clients/client-8/serve-logs', log)
  expect(await ask('GET /crm/clients/client-8')).toMatchObject({
    tier: 'HIGH_VALUE',
    serveCount: 2,
    totalSpend: 2000.1,
    reminders: [],
  })
})

test.each([
  [
    'a birthday across the new year',
    new Date(2026, 11, 30),
    { birth: '1990-01-01' },
    'BIRTHDAY',
    '1月1日是您的生日',
  ],
  ['the start of spring', new Date(2027, 0, 28), { birth: '1990-06-01' }, 'LICHUN', '2月4日立春，交入丁未年'],
  [
    'a new luck cycle',
    new Date(2030, 0, 28),
    { birth: '1992-08-16 09:30', gender: 'male' },
    'DAYUN',
    '换入壬子大运',
  ],
])('%s is a reason to write', async (_, today, fields, kind, words) => {
  vi.setSystemTime(today)
  await ask('POST /crm/clients', { name: '方先生', ...fields }, poetId)
  const [reminder, ...others] = await listReminders(poetId)
  expect([reminder.kind, others]).toEqual([kind, []])
  expect((await ask(`POST /crm/reminders/${reminder.id}/draft`, undefined, poetId)).aiDraft).toContain(words)
  await ask(`PUT /crm/reminders/${reminder.id}/done`, undefined, poetId)
  expect(await listReminders(poetId)).toEqual([])
})

test('who buys by a link is offered to its owner alone, and is taken in once with what they bought', async () => {
  const { id } = await ask('POST /courses/1004/purchase', { tempReferrerId: poetId }, readerId)
  const suggest = async () => (await ask('GET /crm/suggested-clients', undefined, poetId)).items
  expect(await suggest()).toEqual([])
  markPaid(orders.records.find((order) => order.id === id)!, 'WECHAT', 'paid')
  expect(await suggest()).toEqual([{ orderId: id, nickname: '林砚', orderCount: 1, totalAmount: 99 }])

  expect((await callAs(merchantId, 'POST /crm/clients/from-order', { orderId: id })).code).toBe(404)
  const first = await ask('POST /crm/clients/from-order', { orderId: id }, poetId)
  expect(first).toMatchObject({ source: 'order', totalSpend: 99, phoneMasked: '' })
  expect(await ask('POST /crm/clients/from-order', { orderId: id }, poetId)).toEqual(first)
  expect(await suggest()).toEqual([])
})

test('the trial quota refuses one client more, but not the last one sent again; a merchant has no limit', async () => {
  const add = async (userId: string, number: number) =>
    (await callAs(userId, 'POST /crm/clients', { name: `客户${number}`, requestId: `form-${number}` })).code
  for (let number = 1; number <= 20; number++)
    await Promise.all([add(readerId, number), add(merchantId, number)])
  expect([await add(readerId, 20), await add(readerId, 21), await add(merchantId, 21)]).toEqual([
    200, 403, 200,
  ])
})

test('the insights add up the services, and name nobody', async () => {
  const insights = await ask('GET /crm/insights')
  expect(insights.serve90).toMatchObject({ totalCount: 9, totalAmount: 6273 })
  expect(insights.repurchase).toEqual({ avgDays: 58, medianDays: 62, sampledClients: 4 })
  expect(insights.radar).toMatchObject({
    dormant: 1,
    atRisk: 1,
    lichun: { date: '2027-02-04', isNear: false },
  })
  expect(JSON.stringify(insights)).not.toMatch(/林砚|苏晚晴|杨望山/)
})
