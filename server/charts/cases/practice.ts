import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readWhole } from '@server/base/readBody'
import { type Context, Hono } from 'hono'
import { modulo, sixtyJiazi } from '@/charts/calendar/stemsBranches'
import { attempts, type StoredAttempt } from './caseRecords'
import { needCase } from './library'
import { readAspects } from './readAspects'

/** A blank one, not yet stored, when the person has none. */
function findAttempt(c: Context): StoredAttempt {
  const [userId, caseId] = [needUser(c).id, needCase(c.req.param('id') ?? '').id]
  const stored = attempts.records.find((one) => one.userId === userId && one.caseId === caseId)
  return stored ?? { userId, caseId, guess: {}, revealed: false, selfScore: null }
}

function changeAttempt(attempt: StoredAttempt, change: Partial<StoredAttempt>): void {
  if (!attempts.records.includes(attempt)) attempts.records.push(attempt)
  Object.assign(attempt, change)
}

function describeAnswer({ caseId }: StoredAttempt) {
  const { life, events, commentary, commentarySrc } = needCase(caseId)
  const dated = events.map((event) => ({ ...event, ganzhi: sixtyJiazi[modulo(event.year - 4, 60)] }))
  return { life, events: dated, commentary, commentarySrc }
}

export const routes = new Hono()

routes.get('/bazi-cases/:id/mine', (c) => {
  const attempt = findAttempt(c)
  const { guess, selfScore, revealed } = attempt
  return c.json(success({ guess, selfScore, revealed, ...(revealed && describeAnswer(attempt)) }))
})

routes.post('/bazi-cases/:id/guess', async (c) => {
  const { guess } = await readBody(c)
  const attempt = findAttempt(c)
  if (attempt.revealed) throw new Refusal('答案已公布，断语不能再改')
  changeAttempt(attempt, { guess: readAspects(guess) })
  return c.json(success())
})

routes.post('/bazi-cases/:id/reveal', (c) => {
  const attempt = findAttempt(c)
  changeAttempt(attempt, { revealed: true })
  return c.json(success({ ...describeAnswer(attempt), myGuess: attempt.guess }))
})

routes.put('/bazi-cases/:id/self-score', async (c) => {
  const selfScore = readWhole((await readBody(c)).score, 0, 6)
  const attempt = findAttempt(c)
  if (!attempt.revealed) throw new Refusal('公布答案后才能自评')
  if (selfScore === undefined) throw new Refusal('自评应为 0 至 6 的整数')
  changeAttempt(attempt, { selfScore })
  return c.json(success())
})
