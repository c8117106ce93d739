import { needUser, practitionerId, readerId } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { luZhibai, suMing, zhouWanqing } from '@server/base/authors'
import { cutPage } from '@server/base/cutPage'
import { readBody, readText } from '@server/base/readBody'
import { daysAgo, keep } from '@server/base/records'
import { type Context, Hono } from 'hono'

/** Something that a person likes, collects or follows. */
export interface Mark {
  kind: 'like' | 'collect' | 'follow'
  userId: string
  /** As the app names it, such as "COMMENT"; "USER" for a follow. */
  targetType: string
  targetId: string
  createdAt: string
}

export const marks = keep((): Mark[] =>
  [practitionerId, luZhibai.id, suMing.id, zhouWanqing.id].map((targetId, index) => ({
    kind: 'follow',
    userId: readerId,
    targetType: 'USER',
    targetId,
    createdAt: daysAgo(30 + index),
  })),
)

type Wanted = Omit<Mark, 'createdAt'>

const indexOf = (wanted: Wanted) =>
  marks.records.findIndex(
    (mark) =>
      mark.kind === wanted.kind &&
      mark.userId === wanted.userId &&
      mark.targetType === wanted.targetType &&
      mark.targetId === wanted.targetId,
  )

export const hasMark = (wanted: Wanted) => indexOf(wanted) >= 0

/** Sets the mark or takes it away; true when it is set now. */
export function toggleMark(wanted: Wanted): boolean {
  const index = indexOf(wanted)
  if (index < 0) marks.records.push({ ...wanted, createdAt: new Date().toISOString() })
  else marks.records.splice(index, 1)
  return index < 0
}

export const countMarks = (kind: Mark['kind'], targetType: string, targetId: string) =>
  marks.records.filter(
    (mark) => mark.kind === kind && mark.targetType === targetType && mark.targetId === targetId,
  ).length

export const routes = new Hono()

async function readTarget(c: Context) {
  const body = await readBody(c)
  const [targetType, targetId] = [body.targetType, body.targetId].map(readText)
  if (!targetType || !targetId) throw new Refusal('参数不完整')
  return { targetType, targetId }
}

routes.post('/interaction/like', async (c) => {
  const { id: userId } = needUser(c)
  return c.json(success({ liked: toggleMark({ kind: 'like', userId, ...(await readTarget(c)) }) }))
})

routes.post('/interaction/collect', async (c) => {
  const { id: userId } = needUser(c)
  return c.json(success({ collected: toggleMark({ kind: 'collect', userId, ...(await readTarget(c)) }) }))
})

routes.get('/interaction/collect', (c) => {
  const { id } = needUser(c)
  const items = marks.records.filter(({ kind, userId }) => kind === 'collect' && userId === id).reverse()
  return c.json(success(cutPage(c, items)))
})

routes.get('/interaction/like/check', (c) => {
  const { id: userId } = needUser(c)
  const targetType = c.req.query('targetType') ?? ''
  const ids = (c.req.query('targetIds') ?? '').split(',').filter(Boolean)
  const liked = ids.map((targetId) => [targetId, hasMark({ kind: 'like', userId, targetType, targetId })])
  return c.json(success(Object.fromEntries(liked)))
})
