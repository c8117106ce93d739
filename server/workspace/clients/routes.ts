import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { readBody, readOptional, readText, readTexts, readWords } from '@server/base/readBody'
import { daysAgo } from '@server/base/records'
import { addOnce, needOwn, readYuan } from '@server/workspace/privateRecords'
import { type Context, Hono } from 'hono'
import { toBeijingInstant } from '@/charts/calendar/solarTerms'
import { isRealMoment } from '@/charts/calendar/wallClock'
import {
  type ClientFields,
  type CrmClient,
  crmServeTypes,
  mostTags,
  phonePattern,
  readBirth,
  tierKeys,
} from '@/workspace/clients/client'
import { suggestClients, takeInBuyer } from './buyers'
import {
  addClient,
  type Client,
  clients,
  countInTier,
  describeQuota,
  lastContactOf,
  listClients,
  listServeLogs,
  serveLogs,
  summarizeClient,
  tierOf,
} from './clients'
import { describeInsights } from './insights'
import {
  completeReminder,
  describeReminder,
  draftReminder,
  handlings,
  listPendingReminders,
  listReminders,
} from './reminders'

const readClient = (c: Context) =>
  needOwn(clients.records, needUser(c).id, c.req.param('id') ?? '', '客户档案')

function readFields(body: Record<string, unknown>): ClientFields {
  const [phone, birth, gender] = [body.phone, body.birth, body.gender].map(readText)
  const born = readBirth(birth)
  const tags = [...new Set(readTexts(body.tags))]
  if (phone && !phonePattern.test(phone)) throw new Refusal('联系电话格式不正确')
  if (
    birth &&
    !(
      born &&
      isRealMoment(born) &&
      born.year >= 1900 &&
      toBeijingInstant(born.year, born.month, born.day, 0, 0) <= Date.now()
    )
  )
    throw new Refusal('生辰不是有效的日期')
  if (!['male', 'female', ''].includes(gender)) throw new Refusal('性别不正确')
  if (tags.length > mostTags) throw new Refusal(`标签最多 ${mostTags} 个`)
  return {
    name: readWords(body.name, '客户称呼', 30),
    birthPlace: readOptional(body.birthPlace, '出生地', 50),
    notes: readOptional(body.notes, '备注', 500),
    phone,
    birth,
    gender,
    tags,
  } satisfies Record<keyof ClientFields, unknown> // a field that is not read here would be lost
}

function describeClient(client: Client): CrmClient {
  const { userId, buyerId, requestId, createdAt, ...told } = client
  return {
    ...told,
    ...summarizeClient(client),
    serveLogs: listServeLogs(client).map(({ userId, clientId, requestId, ...log }) => log),
    reminders: listPendingReminders(userId)
      .filter((reminder) => reminder.client === client)
      .map(describeReminder),
  }
}

export const routes = new Hono()

routes.get('/crm/clients', (c) => {
  const user = needUser(c)
  const { tier, keyword = '' } = c.req.query()
  const found = listClients(user.id)
    .filter((client) => !tier || tierOf(client) === tier)
    .filter(({ name, tags }) => [name, ...tags].some((text) => text.includes(keyword.trim())))
    .sort((one, other) => lastContactOf(other).localeCompare(lastContactOf(one)))
  return c.json(
    success({
      items: cutPage(c, found, undefined, 200).items.map(summarizeClient),
      tierCounts: Object.fromEntries(tierKeys.map((key) => [key, countInTier(user.id, key)])),
      quota: describeQuota(user),
    }),
  )
})

routes.post('/crm/clients', async (c) => {
  const user = needUser(c)
  const body = await readBody(c)
  const client = addClient(user, {
    ...readFields(body),
    source: 'manual',
    requestId: readText(body.requestId),
  })
  return c.json(success(describeClient(client)))
})

routes.get('/crm/clients/:id', (c) => c.json(success(describeClient(readClient(c)))))

routes.put('/crm/clients/:id', async (c) => {
  const client = readClient(c)
  Object.assign(client, readFields({ ...client, ...(await readBody(c)) }))
  return c.json(success(describeClient(client)))
})

routes.delete('/crm/clients/:id', (c) => {
  const { id } = readClient(c)
  clients.records = clients.records.filter((client) => client.id !== id)
  serveLogs.records = serveLogs.records.filter(({ clientId }) => clientId !== id)
  handlings.records = handlings.records.filter(({ clientId }) => clientId !== id)
  return c.json(success())
})

routes.post('/crm/clients/:id/serve-logs', async (c) => {
  const client = readClient(c)
  const body = await readBody(c)
  const type = Object.keys(crmServeTypes).find((key) => key === body.type)
  if (!type) throw new Refusal('请选择服务类型')
  const { id } = addOnce(serveLogs.records, {
    userId: client.userId,
    clientId: client.id,
    requestId: readText(body.requestId),
    type,
    amount: body.amount == null ? null : readYuan(body.amount),
    summary: readWords(body.summary, '服务摘要', 200),
    servedAt: daysAgo(0),
  })
  return c.json(success({ id }))
})

routes.get('/crm/suggested-clients', (c) => c.json(success({ items: suggestClients(needUser(c).id) })))

routes.post('/crm/clients/from-order', async (c) => {
  const user = needUser(c)
  return c.json(success(describeClient(takeInBuyer(user, readText((await readBody(c)).orderId)))))
})

routes.get('/crm/reminders', (c) => {
  const wantsDone = c.req.query('status') === 'DONE'
  const found = listReminders(needUser(c).id).filter(({ isDone }) => isDone === wantsDone)
  return c.json(success({ items: found.map(describeReminder) }))
})

routes.post('/crm/reminders/:id/draft', (c) =>
  c.json(success({ aiDraft: draftReminder(needUser(c).id, c.req.param('id')) })),
)

routes.put('/crm/reminders/:id/done', (c) => {
  completeReminder(needUser(c).id, c.req.param('id'))
  return c.json(success())
})

routes.get('/crm/insights', (c) => c.json(success(describeInsights(needUser(c).id))))
