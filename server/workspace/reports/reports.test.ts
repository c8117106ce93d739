import { memberId, practitionerId, readerId } from '@server/base/people'
import { findRights } from '@server/base/rights'
import { markPaid, orders, refundOrder } from '@server/orders/orders'
import { callAs } from '@server/testing/callAs'
import { afterEach, expect, test, vi } from 'vitest'
import { countDaysUntil } from '@/core/format'
import { toBrand } from '@/workspace/practitioner/practitioner'
import type { PractitionerReport } from '@/workspace/reports/report'
import { answerClient } from './answers'
import { needOwnReport } from './reports'

const base = '/practitioner/reports'
const sample = `${base}/shared/sample-link-for-wen-zhixia`
const asOwner = (call: string, body?: object) => callAs(practitionerId, call, body)
const read = async (id: string) => (await asOwner(`GET ${base}/${id}`)).data
const create = (userId: string, clientName: string) =>
  callAs(userId, `POST ${base}`, {
    title: clientName,
    clientName,
    chapters: [{ key: 'a', title: '总述', body: '' }],
  })

afterEach(() => vi.useRealTimers())

test('nobody reads or changes the report of another', async () => {
  const { updatedAt, ...report } = await read('wr-1')
  for (const call of [
    `GET ${base}/wr-1`,
    `PUT ${base}/wr-1`,
    `DELETE ${base}/wr-1`,
    `POST ${base}/ai-draft`,
    `POST ${base}/wr-1/rewrite-for-client`,
    `POST ${base}/wr-1/share`,
    `DELETE ${base}/wr-3/share`,
    `POST ${base}/wr-3/recipient-confirm`,
    'PUT /practitioner/appointments/ap-2',
  ]) {
    const body = call.startsWith('GET')
      ? undefined
      : { ...report, updatedAt, reportId: 'wr-1', chapterKey: 'geju' }
    expect(await callAs(readerId, call, body), call).toMatchObject({ code: 404 })
  }
  expect((await callAs(readerId, `GET ${base}`)).data.list).toEqual([])
})

test('an old version is refused, but a call that is sent again is answered as before', async () => {
  const old = await read('wr-1')
  const save = (title: string) => asOwner(`PUT ${base}/wr-1`, { ...old, title })
  const { data: saved } = await save('新题')
  expect((await save('新题')).data).toEqual(saved)
  expect((await save('另一题')).message).toContain('其他设备修改')
  expect((await asOwner(`POST ${base}/wr-1/share`, old)).message).toContain('报告状态已变化')

  const { data: link } = await asOwner(`POST ${base}/wr-1/share`, saved)
  expect((await asOwner(`POST ${base}/wr-1/share`, saved)).data).toEqual(link)
  expect((await asOwner(`DELETE ${base}/wr-1`, saved)).message).toContain('报告状态已变化')
  expect(
    (await asOwner(`POST ${base}/ai-draft`, { reportId: 'wr-1', chapterKey: 'geju' })).message,
  ).toContain('报告已交付')

  const revoke = (shareToken: string) => asOwner(`DELETE ${base}/wr-1/share`, { shareToken })
  expect((await revoke('another')).message).toContain('交付链接已更新')
  const { data: revoked } = await revoke(link.shareToken)
  expect((await revoke(link.shareToken)).data).toEqual(revoked)
  expect(await callAs(undefined, `GET ${base}/shared/${link.shareToken}`)).toMatchObject({ code: 404 })

  // A device that still shows the link must not be handed the version of a text that it has not seen.
  await asOwner(`PUT ${base}/wr-1`, { ...saved, ...revoked, title: '又改' })
  expect((await revoke(link.shareToken)).message).toContain('交付链接已更新')
})

test('a chart that is handed over twice makes one report, until that has been written in', async () => {
  const chapters = [{ key: 'a', title: '总述', body: '' }]
  const seed = { title: '甲', clientName: '甲', chapters, paipan: { toolKey: 'bazi', data: { day: '甲子' } } }
  const send = async () => (await asOwner(`POST ${base}`, seed)).data
  const first = await send()
  expect((await send()).id).toBe(first.id)
  await asOwner(`PUT ${base}/${first.id}`, { ...first, chapters: [{ ...chapters[0], body: '写了' }] })
  expect((await send()).id).not.toBe(first.id)
})

test('a fourth report, a link and a signature need the membership, for as long as it is paid', async () => {
  for (const name of ['甲', '甲', '乙']) await create(readerId, name)
  const { data: third } = await create(readerId, '丙')
  const tryAll = async (name: string) => [
    (await create(readerId, name)).code,
    (await callAs(readerId, `POST ${base}/${third.id}/share`, third)).code,
    (await callAs(readerId, 'PUT /practitioner/brand', { brandName: '明理堂' })).code,
  ]
  expect(await tryAll('丁')).toEqual([403, 403, 403])

  const buy = async () => {
    const wish = { type: 'PRACTITIONER_PRO', targetId: 'practitioner_pro_monthly' }
    const { id } = (await callAs(readerId, 'POST /shop/orders', wish)).data
    const order = orders.records.find((one) => one.id === id)!
    markPaid(order, 'ALIPAY', id)
    return order
  }
  const bought = [await buy(), await buy()]
  expect((await callAs(readerId, 'GET /practitioner/pro')).data.daysLeft).toBeGreaterThan(55)
  expect((await callAs(readerId, 'GET /voice/yunzhu-member')).data.active).toBe(true)
  expect(await tryAll('丁')).toEqual([200, 200, 200])

  // The second month does not keep its place behind a first one that was paid back.
  refundOrder(bought[0])
  const { data: left } = await callAs(readerId, 'GET /practitioner/pro')
  const { data: tools } = await callAs(readerId, 'GET /voice/yunzhu-member')
  for (const { expireAt } of [left, tools])
    expect(countDaysUntil(expireAt)).toSatisfy((days) => days > 26 && days < 34)

  refundOrder(bought[1])
  expect(await tryAll('戊')).toEqual([403, 403, 403])
  expect((await callAs(readerId, 'GET /voice/yunzhu-member')).data.active).toBe(false)
})

test.each([
  ['「身弱」是什么意思？', /克泄日主的力量多.*「格局总述」.*日主身弱/s],
  ['我该不该换工作', /「事业财运」.*先读书/s],
  ['什么时候见导师好', /立秋到寒露/],
  ['明天会下雨吗', /没有谈到这一点/],
  ['好的，谢谢老师', /不客气/],
  ['要不要考研', /先读书/],
  ['2030 年怎么样', /2024 至 2033 年/],
  ['怎么联系老师', /微信 yanqiu-shufang/],
  ['这个准吗', /仅供参考/],
  ['你是真人吗', /AI 助理/],
])('a client who asks %s is answered from the report', async (question, answer) => {
  expect((await callAs(undefined, `POST ${sample}/ask`, { question })).data.answer).toMatch(answer)
})

test('the report of a year is asked about its months, and about what it has no chapter on', () => {
  vi.setSystemTime(new Date(2026, 5, 1, 12))
  const ask = (question: string) =>
    answerClient(needOwnReport('wr-2', practitionerId), toBrand(), question, '')
  expect(ask('哪个月最好')).toMatch(/「逐月吉凶」.*全年最好/s)
  expect(ask('明年感情怎么样')).toMatch(/^老师在「流年总论」里写道：“2027 年是丁未年/)
})

test('a client who asks about next year reads first what the report says of it', () => {
  vi.setSystemTime(new Date(2026, 5, 1, 12))
  const chapters = [
    { key: 'career', title: '事业财运', body: '宜取“稳”字。' },
    { key: 'advice', title: '开运建议', body: '2026 流年丙午，稳住为先。2027 流年丁未，量力而行。' },
  ]
  expect(answerClient({ chapters } as PractitionerReport, toBrand(), '明年适合开店吗', '')).toBe(
    '老师在「开运建议」里写道：“2027 流年丁未，量力而行。”\n老师在「事业财运」里写道：“宜取‘稳’字。”',
  )
})

test('the questions count down, and are there again the next day', async () => {
  vi.setSystemTime(new Date(2026, 5, 1, 12))
  const ask = () => callAs(undefined, `POST ${sample}/ask`, { question: '用神' })
  for (let left = 7; left >= 0; left--) expect((await ask()).data.remaining).toBe(left)
  expect(await ask()).toMatchObject({ code: 429, message: expect.stringContaining('今天的提问次数已用完') })
  vi.setSystemTime(new Date(2026, 5, 2, 12))
  expect((await ask()).data.remaining).toBe(7)
})

test('the voice reading is bound once, to the account that the practitioner has checked', async () => {
  const apply = async (userId: string) => {
    const { code } = await callAs(userId, `POST ${sample}/recipient-request`, {})
    const { version, recipientRequest } = (await read('wr-3')).deliverySnapshot
    return { code, requestId: recipientRequest?.id, expectedRecipientId: userId, reportVersion: version }
  }
  const confirm = async (seen: object) => (await asOwner(`POST ${base}/wr-3/recipient-confirm`, seen)).code
  const talk = async (userId: string) =>
    (
      await callAs(userId, 'POST /voice/sessions', {
        scene: 'teacher_report',
        contextId: 'wr-3',
        clientRequestId: 'a',
      })
    ).data.error?.message

  const [overtaken, request] = [await apply(readerId), await apply(memberId)]
  expect([await confirm(overtaken), await confirm(request), await confirm(request)]).toEqual([409, 200, 200])
  expect(findRights(memberId, 'VOICE_MINUTES', 'wr-3')).toMatchObject([{ quantity: 15 }])
  expect((await apply(readerId)).code).toBe(400)
  expect(await talk(readerId)).toContain('尚未关联')
  expect(await talk(memberId)).toBeUndefined()
})

test('a report of the AI is copied once, and its chapters can be drafted anew', async () => {
  const copy = async () => (await callAs(readerId, `POST ${base}/import-yunzhu`, { reportId: 'r1' })).data.id
  const reportId = await copy()
  expect(await copy()).toBe(reportId)
  const draft = (chapterKey: string) => callAs(readerId, `POST ${base}/ai-draft`, { reportId, chapterKey })
  expect((await draft('s2')).data.text).toContain('日主是丙')
  expect((await draft('facts')).code).toBe(400)
}, 120_000)
