import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { readBody, readText, readWhole, readWords } from '@server/base/readBody'
import { needCircle } from '@server/circles/browse/circles'
import { readPictures } from '@server/core/uploads'
import { type Context, Hono } from 'hono'
import { bountyCategories } from '@/discovery/bounties/bounty'
import {
  answerBounty,
  claimBounty,
  listBounties,
  needBounty,
  postBounty,
  refundBounty,
  settleBounty,
} from './bounties'
import type { Bounty } from './bountyRecord'

const describeBounty = ({ requestId, ...bounty }: Bounty) => bounty

function readLongEnough(value: unknown, name: string, shortest: number, longest: number): string {
  const text = readWords(value, name, longest)
  if (text.length < shortest) throw new Refusal(`${name}至少${shortest}个字`)
  return text
}

const readImages = (value: unknown) => readPictures(value, '图片', 9)

function needOwnBounty(c: Context): Bounty {
  const [user, bounty] = [needUser(c), needBounty(c.req.param('id') ?? '')]
  if (bounty.askerId !== user.id) throw new Refusal('只有提问者可以这样做', 403, 403)
  return bounty
}

export const routes = new Hono()

routes.get('/bounty/questions', (c) => {
  const { status, category } = c.req.query()
  const wanted = listBounties().filter(
    (bounty) => (!status || bounty.status === status) && (!category || bounty.category === category),
  )
  const { items, ...place } = cutPage(c, wanted)
  return c.json(success({ questions: items.map(describeBounty), ...place }))
})

routes.get('/bounty/questions/:id', (c) => c.json(success(describeBounty(needBounty(c.req.param('id'))))))

routes.post('/bounty/questions', async (c) => {
  const [user, body] = [needUser(c), await readBody(c)]
  const [bountyCoin, category] = [readWhole(body.bountyCoin, 10, 10_000), readText(body.category)]
  if (!bountyCoin) throw new Refusal('悬赏金额须在 10 至 10000 金币之间')
  if (!Object.hasOwn(bountyCategories, category)) throw new Refusal('请选择分类')
  const bounty = postBounty({
    askerId: user.id,
    title: readLongEnough(body.title, '标题', 10, 50),
    description: readLongEnough(body.description, '描述', 20, 500),
    bountyCoin,
    category,
    images: readImages(body.images),
    circleId: body.circleId ? needCircle(readText(body.circleId)).id : undefined,
    requestId: readText(body.requestId),
  })
  return c.json(success(describeBounty(bounty)))
})

routes.post('/bounty/questions/:id/claim', (c) => {
  const user = needUser(c)
  claimBounty(needBounty(c.req.param('id')), user.id)
  return c.json(success())
})

routes.post('/bounty/questions/:id/answer', async (c) => {
  const [user, body] = [needUser(c), await readBody(c)]
  const answer = readLongEnough(body.answer, '回答', 20, 2000)
  answerBounty(needBounty(c.req.param('id')), user.id, answer, readImages(body.images))
  return c.json(success())
})

routes.post('/bounty/questions/:id/settle', (c) => {
  settleBounty(needOwnBounty(c))
  return c.json(success())
})

routes.post('/bounty/questions/:id/refund', (c) => {
  refundBounty(needOwnBounty(c))
  return c.json(success())
})
