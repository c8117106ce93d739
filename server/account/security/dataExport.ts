import { accounts, describeAccount, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { listLedger } from '@server/base/ledger'
import { notifications } from '@server/base/notify'
import { addPersonalData, dataCategories, ownRecords, readPersonalData } from '@server/base/personalData'
import { readBody } from '@server/base/readBody'
import { daysAgo } from '@server/base/records'
import { rights } from '@server/base/rights'
import { Hono } from 'hono'

addPersonalData('profile', 'account', {
  read: (userId) =>
    accounts.records
      .filter(({ id }) => id === userId)
      .map((account) => ({ ...describeAccount(account), linkedProviders: Object.keys(account.identities) })),
})

/** What another person has caused holds their name and their words. */
const isFromOther = ({ fromUserId, type }: { fromUserId?: string; type: string }) =>
  Boolean(fromUserId) || ['COMMENT', 'LIKE', 'FOLLOW'].includes(type)

addPersonalData('profile', 'notifications', {
  read: (id) => notifications.records.filter((one) => one.userId === id && !isFromOther(one)),
  erase: (id) => notifications.remove(({ userId, fromUserId }) => userId === id || fromUserId === id),
})

addPersonalData('orders', 'ledger', {
  read: (userId) =>
    (['yuan', 'income', 'coin', 'point'] as const).flatMap((kind) => listLedger(userId, kind)),
})

addPersonalData('orders', 'rights', ownRecords(rights))

export const routes = new Hono()

routes.post('/users/me/data-export', async (c) => {
  const { id } = needUser(c)
  const { types } = await readBody(c)
  const chosen = dataCategories.filter((category) => Array.isArray(types) && types.includes(category))
  if (!chosen.length) throw new Refusal('请至少选择一类数据')
  const summary: Record<string, number> = {}
  const data: Record<string, unknown> = {}
  for (const category of chosen) {
    const shares = await readPersonalData(id, category)
    data[category] = shares
    summary[category] = Object.values(shares).flat().length
  }
  return c.json(success({ exportedAt: daysAgo(0), summary, data }))
})
