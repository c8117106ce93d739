import { findAccount } from '@server/base/accounts'
import { poetId, practitionerId, readerId } from '@server/base/people'
import { grantRight } from '@server/base/rights'
import { needChartRecord } from '@server/charts/chartRecords'
import { markPaid, orders, refundOrder } from '@server/orders/orders'
import { findDirectOffer } from '@server/payments/apple/products'
import { callAs } from '@server/testing/callAs'
import { expect, test } from 'vitest'
import { isInterpretive } from '@/charts/reports/chartReport'

const cast = { year: 2026, month: 7, day: 10, hour: 9, mode: 'time', matter: '新店能否开张' }

async function saveChart(userId = readerId) {
  const recordId: string = (await callAs(userId, 'POST /paipan/meihua/save', cast)).data.id
  const order = (type = 'general') =>
    callAs(userId, 'POST /shop/orders', {
      type: 'YUNZHU_REPORT',
      targetId: `${recordId}:${type}`,
      quantity: 1,
    })
  const generate = (more = {}) => callAs(userId, 'POST /paipan/report/generate', { recordId, ...more })
  return { recordId, order, generate }
}

test('a report is paid for once, for one chart and type, and goes with a refund', async () => {
  const { recordId, order, generate } = await saveChart()
  expect(await generate()).toMatchObject({ code: 403 })
  expect(await order('fortune')).toMatchObject({ code: 404 })
  const { id: orderId } = (await order()).data
  expect((await order()).data).toMatchObject({ id: orderId, reused: true, amount: 29 })
  const bought = orders.records.find(({ id }) => id === orderId)!
  markPaid(bought, 'ALIPAY', 'trade')

  const [first, second] = await Promise.all([generate(), generate()])
  expect(second.data).toMatchObject({ id: first.data.id, reused: true, paipanRecordId: recordId })
  expect((await saveChart()).recordId).toBe(recordId)
  expect((await order()).message).toContain('无需再次购买')
  expect(await generate({ reportType: 'love' })).toMatchObject({ code: 403 })
  expect(await callAs(readerId, 'GET /paipan/report/mine')).toMatchObject({
    data: [{ id: first.data.id, clientName: '「新店能否开张」' }, { id: 'r1' }],
    pagination: { total: 2 },
  })

  refundOrder(bought)
  expect(await callAs(readerId, `GET /paipan/report/${first.data.id}`)).toMatchObject({ code: 403 })
})

const ziwei = { name: '林清和', gender: '女', y: 1990, m: 1, d: 1, hour: 12, nowYear: 2026 }

test('a purchase is listed before it is written, and holds for its chart under another name or year', async () => {
  const save = async (change = {}) =>
    (await callAs(poetId, 'POST /paipan/ziwei/consumer-save', { ...ziwei, ...change })).data.id
  const isGranted = async (change: object) =>
    (await callAs(poetId, `GET /paipan/report/access?recordId=${await save(change)}`)).data.granted
  const recordId = await save()
  const { data } = await callAs(poetId, 'POST /shop/orders', {
    type: 'YUNZHU_REPORT',
    targetId: `${recordId}:general`,
    quantity: 1,
  })
  markPaid(orders.records.find(({ id }) => id === data.id)!, 'ALIPAY', 'trade')

  const { data: mine } = await callAs(poetId, 'GET /paipan/report/mine')
  expect(mine).toMatchObject([{ paipanRecordId: recordId }])
  expect((await callAs(poetId, `GET /paipan/report/${mine[0].id}`)).data.content.summary).toContain('天梁')
  expect(await isGranted({ nowYear: 2027 })).toBe(true)
  expect(await isGranted({ name: '清和' })).toBe(true)
  expect(await isGranted({ hour: 14 })).toBe(false)
})

test('Apple is not paid for a draft whose report one may read already', async () => {
  const { productId } = findDirectOffer('YUNZHU_REPORT', 'general', findAccount(readerId))
  const quote = (hour: number) =>
    callAs(readerId, 'POST /apple-iap/direct/quote', {
      ...{ businessType: 'YUNZHU_REPORT', targetId: 'general', productId },
      reportDraft: { input: { ...needChartRecord('1').body, hour, useDaylightSaving: false } },
    })
  expect((await quote(12)).message).toContain('无需购买')
  expect((await quote(14)).data.intentId).toBeDefined()
  grantRight({ userId: readerId, kind: 'YUNZHU_MEMBER', targetId: '', refId: 'member' })
  expect((await quote(14)).message).toContain('无需购买')
})

test('a member has every type of their own charts, and nothing of another’s', async () => {
  const { generate } = await saveChart(practitionerId)
  expect((await generate({ reportType: 'wealth' })).data.content.metadata.reportType).toBe('wealth')

  const { recordId } = await saveChart()
  for (const [call, body] of [
    [`GET /paipan/report/access?recordId=${recordId}`],
    [`GET /paipan/report/preflight?recordId=${recordId}`],
    ['POST /paipan/report/generate', { recordId }],
    ['POST /shop/orders', { type: 'YUNZHU_REPORT', targetId: `${recordId}:love` }],
    ['GET /paipan/report/r1'],
    ['POST /paipan/report/r1/ask', { question: '用神' }],
    ['DELETE /paipan/report/r1/dialogue'],
    ['POST /practitioner/reports/import-yunzhu', { reportId: 'r1' }],
    ['GET /voice/report-voice/packs?contextId=r1'],
  ] as const)
    expect(await callAs(practitionerId, call, body), call).toMatchObject({ code: 404 })
  const talk = { scene: 'report_dialogue', contextId: 'r1', clientRequestId: 'one' }
  expect((await callAs(practitionerId, 'POST /voice/sessions', talk)).data.error.message).toBe('报告不存在')
})

test('a new version keeps the id and sets the old talk apart', async () => {
  const readDialogue = async () => (await callAs(readerId, 'GET /paipan/report/r1/dialogue')).data
  const old = (await callAs(readerId, 'GET /paipan/report/r1')).data
  const ask = () => callAs(readerId, 'POST /paipan/report/r1/ask', { question: '我的长处在哪里？' })
  await ask()
  await ask() // as after a lost answer
  expect(await readDialogue()).toMatchObject({
    discussedSectionIds: ['s2'],
    nextSectionId: 's3',
    lastSectionTitle: '日主与性情',
  })

  const { data } = await callAs(readerId, 'POST /paipan/report/generate', { recordId: '1', regenerate: true })
  expect(data).toMatchObject({ id: 'r1', reused: false })
  expect(data.content.metadata.generatedAt).not.toBe(old.content.metadata.generatedAt)
  expect(await readDialogue()).toMatchObject({
    turns: [],
    previousTurns: [{ role: 'user' }, { role: 'assistant' }],
  })
})

test.each([
  ['还要不要活下去', '12356'],
  ['父亲的手术能成功吗', '医生'],
])(
  'nothing is sold on “%s”, and everybody is told where help is instead of a verdict',
  async (matter, help) => {
    const recordId = (await callAs(readerId, 'POST /paipan/meihua/save', { ...cast, matter })).data.id
    const order = { type: 'YUNZHU_REPORT', targetId: `${recordId}:general`, quantity: 1 }
    expect((await callAs(readerId, 'POST /shop/orders', order)).message).toContain(help)

    const { id, content } = (await callAs(readerId, 'POST /paipan/report/generate', { recordId })).data
    expect(content.summary).toContain(help)
    expect(content.sections.find(isInterpretive).content).toContain(help)
    expect(JSON.stringify(content)).not.toMatch(/可以进取|眼下宜守|调养/)
    const { data } = await callAs(readerId, `POST /paipan/report/${id}/ask`, { question: '到底成不成？' })
    expect(data.answer).not.toMatch(/可以进取|眼下宜守/)
  },
)
