import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readTexts, readWords } from '@server/base/readBody'
import { daysAgo } from '@server/base/records'
import { type Circle, needCircle } from '@server/circles/browse/circles'
import { needPermission } from '@server/circles/browse/permissions'
import { type Context, Hono } from 'hono'
import { ruleLength } from '@/circles/governance/governance'
import { changeSettings, configOf, readSettings } from './settings'

const template = {
  respect: '论事不论人：可以争义理，不可讥讽、辱骂或揣测他人动机。',
  topic: '发帖切合本圈主题；提问前先搜一搜，并写下自己想到了哪一步。',
  sources: '引文注明书名篇名，转载注明作者，不把别人的文字当作自己的。',
  selling: '不发广告、售卖链接与联系方式，不把圈友引到站外交易。',
  privacy: '不公开他人的姓名、生辰与住址；圈内的付费内容不外传。',
  fear: '不断人生死疾病，不以祸福吓人，不承诺改运、治病或获利。',
}

const needRuled = (c: Context): Circle =>
  needCircle(needPermission(c.req.param('id') ?? '', needUser(c).id, 'rules.manage').circleId)

function needRule(circle: Circle, c: Context) {
  const rule = circle.rules.find(({ id }) => id === c.req.param('ruleId'))
  if (!rule) throw new Refusal('条文不存在或已删除', 404, 404)
  return rule
}

async function readRuleText(c: Context): Promise<string> {
  const text = readWords((await readBody(c)).text, '条文', ruleLength.most)
  if (text.length < ruleLength.least) throw new Refusal(`条文至少 ${ruleLength.least} 个字`)
  return text
}

export const routes = new Hono()

routes.get('/circle-governance/:id/config', (c) => c.json(success(configOf(needRuled(c).id))))

routes.put('/circle-governance/:id/config', async (c) => {
  const { id } = needRuled(c)
  changeSettings(id, readSettings(await readBody(c)))
  return c.json(success(configOf(id)))
})

routes.post('/circle-governance/:id/rules/apply-template', (c) => {
  const { id, rules } = needRuled(c)
  const outcome = { created: 0, updated: 0, skipped: 0 }
  for (const [templateKey, text] of Object.entries(template)) {
    const known = rules.find((rule) => rule.templateKey === templateKey)
    if (known?.editedAt) outcome.skipped++
    if (known) continue
    rules.push({ id: crypto.randomUUID(), text, templateKey })
    outcome.created++
  }
  changeSettings(id, { requireRuleAck: true, newMemberReviewEnabled: true })
  return c.json(success(outcome))
})

// The same words again, as after a lost answer, are the same rule.
routes.post('/circle-governance/:id/rules', async (c) => {
  const [{ rules }, text] = [needRuled(c), await readRuleText(c)]
  if (!rules.some((rule) => rule.text === text)) rules.push({ id: crypto.randomUUID(), text })
  return c.json(success())
})

routes.put('/circle-governance/:id/rules/reorder', async (c) => {
  const circle = needRuled(c)
  const ids = readTexts((await readBody(c)).ruleIds)
  if (ids.length !== circle.rules.length || circle.rules.some(({ id }) => !ids.includes(id)))
    throw new Refusal('圈规已有改动，请刷新后再排序', 409, 409)
  circle.rules.sort((one, other) => ids.indexOf(one.id) - ids.indexOf(other.id))
  return c.json(success())
})

routes.put('/circle-governance/:id/rules/:ruleId', async (c) => {
  Object.assign(needRule(needRuled(c), c), { text: await readRuleText(c), editedAt: daysAgo(0) })
  return c.json(success())
})

routes.delete('/circle-governance/:id/rules/:ruleId', (c) => {
  const circle = needRuled(c)
  const rule = needRule(circle, c)
  if (circle.requireRuleAck && circle.rules.length === 1)
    throw new Refusal('这是最后一条，请先关闭「加入时须确认圈规」并保存')
  circle.rules = circle.rules.filter((one) => one !== rule)
  return c.json(success())
})
