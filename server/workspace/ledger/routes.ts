import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { toBeijingDate } from '@server/base/beijingTime'
import { readBody, readOptional, readText, readWords } from '@server/base/readBody'
import { addOnce, findSent, needOwn, readDay, readYuan } from '@server/workspace/privateRecords'
import { Hono } from 'hono'
import { ledgerPayMethods } from '@/workspace/ledger/ledgerEntry'
import { describeMonth, handEntries } from './income'

export const routes = new Hono()

routes.get('/practitioner/ledger', (c) =>
  c.json(success(describeMonth(needUser(c).id, c.req.query('month') || toBeijingDate().slice(0, 7)))),
)

routes.post('/practitioner/ledger', async (c) => {
  const user = needUser(c)
  const body = await readBody(c)
  const amount = readYuan(body.amount)
  const payMethod = ledgerPayMethods.find((one) => one === body.payMethod)
  if (!amount) throw new Refusal('金额至少 0.01 元')
  if (!payMethod) throw new Refusal('请选择收款方式')
  const { id } = addOnce(handEntries.records, {
    userId: user.id,
    requestId: readText(body.requestId),
    service: readWords(body.service, '服务名目', 50),
    amount,
    payMethod,
    clientName: readOptional(body.clientName, '客户称呼', 50),
    occurredAt: readDay(body.occurredAt),
    note: readOptional(body.note, '备注', 200),
  })
  return c.json(success({ id }))
})

routes.delete('/practitioner/ledger/:id', (c) => {
  const [userId, id] = [needUser(c).id, c.req.param('id')]
  const entry =
    findSent(handEntries.records, userId, id) ?? needOwn(handEntries.records, userId, id, '这笔手记')
  handEntries.records = handEntries.records.filter((one) => one !== entry)
  return c.json(success())
})
