import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { readBody, readText, readWords } from '@server/base/readBody'
import { Hono } from 'hono'
import { brandFields } from '@/workspace/practitioner/practitioner'
import { saveBrand } from './brands'
import { describeStanding, needPro, proPlans } from './pro'

export const routes = new Hono()

routes.get('/practitioner/pro', (c) =>
  c.json(success({ ...describeStanding(needUser(c).id), plans: proPlans })),
)

routes.put('/practitioner/brand', async (c) => {
  const userId = needUser(c).id
  needPro(userId, '品牌落款')
  const body = await readBody(c)
  const fields = Object.fromEntries(brandFields.map((field) => [field, readText(body[field])]))
  saveBrand(userId, { ...fields, brandName: readWords(body.brandName, '工作室名', 30) })
  return c.json(success())
})
