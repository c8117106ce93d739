import { grantRole, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readText, readTexts, readWords } from '@server/base/readBody'
import { daysAgo } from '@server/base/records'
import { type Circle, circles, needCircle } from '@server/circles/browse/circles'
import { describeCircle } from '@server/circles/browse/describeCircle'
import { addMember, findOwnerId } from '@server/circles/browse/memberships'
import { needPermission } from '@server/circles/browse/permissions'
import { needAtMost } from '@server/circles/posts/readFields'
import { Hono } from 'hono'
import { readMoney, roundPrice } from '@/core/format'
import { needOfficer } from './access'

const highestPrice = 99_999

function readPrice(sent: unknown): number {
  const price = roundPrice(readMoney(sent))
  if (price <= 0 || price > highestPrice)
    throw new Refusal(`付费圈子的价格需在 0.01 至 ${highestPrice} 元之间`)
  return price
}

/** The circle with what was sent of its settings; nothing is changed yet. */
function readSettings(body: Record<string, unknown>, circle: Circle): Circle {
  const { name, intro, cover, tags, price, needApproval } = { ...circle, ...body }
  const isFree = circle.type === 'FREE'
  if (circle.isPrivate && needApproval !== true) throw new Refusal('私密圈子只能审批加入')
  return {
    ...circle,
    name: readWords(name, '圈子名称', 30),
    intro: needAtMost(readText(intro), 200, '简介', '字'),
    cover: readText(cover),
    tags: needAtMost(readTexts(tags), 6, '标签', '个'),
    price: isFree ? 0 : readPrice(price),
    needApproval: isFree && needApproval === true,
  }
}

const findNamesake = ({ id, name }: Circle) =>
  circles.records.find((one) => one.name === name && one.id !== id)

function needOwnName(circle: Circle): void {
  if (findNamesake(circle)) throw new Refusal('已有同名的圈子，请换一个名称')
}

/** As after a lost answer: the same person, the same circle, a moment ago. */
const isSentAgain = (made: Circle, sent: Circle, userId: string) =>
  findOwnerId(made.id) === userId &&
  made.createdAt > daysAgo(1 / 24) &&
  (['intro', 'type', 'price'] as const).every((field) => made[field] === sent[field])

export const routes = new Hono()

routes.post('/circles', async (c) => {
  const user = needUser(c)
  const body = await readBody(c)
  if (body.type !== 'FREE' && body.type !== 'YEARLY') throw new Refusal('请选择加入方式')
  const circle = readSettings(body, {
    id: crypto.randomUUID(),
    type: body.type,
    name: '',
    intro: '',
    cover: '',
    tags: [],
    price: 0,
    needApproval: false,
    announcement: '',
    rules: [],
    requireRuleAck: false,
    createdAt: daysAgo(0),
  })
  const namesake = findNamesake(circle)
  if (namesake && isSentAgain(namesake, circle, user.id))
    return c.json(success(describeCircle(namesake, user.id)))
  needOwnName(circle)
  circles.records.push(circle)
  addMember(circle.id, user.id, { role: 'OWNER' })
  grantRole(user, 'CIRCLE_OWNER', circle.id)
  return c.json(success(describeCircle(circle, user.id)))
})

routes.put('/circles/:id', async (c) => {
  const body = await readBody(c)
  const { circleId, userId } = needOfficer(c, 'circle.settings')
  const circle = needCircle(circleId)
  const changed = readSettings(body, circle)
  if (changed.price !== circle.price) needPermission(circleId, userId, 'funds.manage')
  needOwnName(changed)
  return c.json(success(describeCircle(Object.assign(circle, changed), userId)))
})
