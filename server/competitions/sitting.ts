import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { waitForReview } from '@server/base/later'
import { readBody, readWhole } from '@server/base/readBody'
import { type Context, Hono } from 'hono'
import { longestWork } from '@/competitions/paper'
import { needRound, statusOfRound } from './competitions'
import { findHandIn, handIns, needAdmission } from './entries'
import { isScored, listQuestions, mark, readAnswer, review } from './marking'
import type { GivenAnswer, HandIn } from './records'

export const routes = new Hono()

const handedIn = '本轮已交卷，不能重复作答'

function needSeat(c: Context) {
  const userId = needUser(c).id
  const { contest, round } = needRound(c.req.param('roundId') ?? '')
  const registration = needAdmission(contest, round, userId)
  return { contest, round, userId, registration, isTextWorks: contest.scoringModel === 'C' }
}
type Seat = ReturnType<typeof needSeat>

function needOpenRound({ round }: Seat) {
  const status = statusOfRound(round)
  if (status !== 'IN_PROGRESS') throw new Refusal(status === 'PENDING' ? '本轮尚未开始' : '本轮已结束')
  if (round.event) throw new Refusal('本轮在线下举行，请凭入场凭证到场参赛')
}

routes.get('/competitions/rounds/:roundId/paper', (c) => {
  const seat = needSeat(c)
  if (!seat.isTextWorks && findHandIn(seat.round, seat.userId)) throw new Refusal(handedIn)
  needOpenRound(seat)
  const questions = listQuestions(seat.round).slice(0, readWhole(c.req.query('count'), 1, 200))
  return c.json(
    success(questions.map(({ id, type, stem, score, options }) => ({ id, type, stem, score, options }))),
  )
})

function sendToReview({ contest, round, userId }: Seat, { id, answers }: HandIn) {
  const questions = listQuestions(round)
  waitForReview({
    id: `competition-works-${id}`,
    title: `「${contest.title}」的参赛作品`,
    userId,
    targetType: 'COMPETITION',
    targetId: contest.id,
    approve() {
      for (const [index, work] of answers.entries())
        Object.assign(work, review(questions[index], work.answer))
    },
    refuse(comment) {
      for (const work of answers) Object.assign(work, { score: 0, comment })
    },
  })
}

const toText = (answers: GivenAnswer[]) => JSON.stringify(answers.map(({ answer }) => answer))

/** A question that is left out keeps the answer that it has, or counts as blank. */
function handIn(seat: Seat, registrationId: unknown, sent: unknown) {
  const { round, userId } = seat
  if (registrationId !== seat.registration.id)
    throw new Refusal('报名信息已变化，请从赛事详情重新进入', 403, 403)
  if (!Array.isArray(sent) || !sent.length) throw new Refusal('没有收到作答')
  const former = findHandIn(round, userId)
  const answers = listQuestions(round).map((question, index) => {
    const given = sent.find((one) => one?.questionId === question.id) ?? former?.answers[index]
    return mark(question, readAnswer(question, given?.answer), readWhole(given?.duration, 1, 86_400) ?? 1)
  })

  // The same paper again is somebody whose answer was lost on its way.
  if (former && toText(former.answers) === toText(answers)) return
  if (former && isScored(former))
    throw new Refusal(seat.isTextWorks ? '作品已进入评分，不能再修改' : handedIn)
  needOpenRound(seat)
  if (answers.some(({ answer }) => (answer.content?.length ?? 0) > longestWork))
    throw new Refusal(`每篇作品最多 ${longestWork} 字`)

  const paper = { id: former?.id ?? crypto.randomUUID(), userId, roundId: round.id, answers }
  handIns.records = [...handIns.records.filter((one) => one !== former), paper]
  if (seat.isTextWorks) sendToReview(seat, paper)
}

routes.post('/competitions/rounds/:roundId/batch-submit', async (c) => {
  const { registrationId, answers } = await readBody(c)
  handIn(needSeat(c), registrationId, answers)
  return c.json(success())
})

routes.post('/competitions/rounds/:roundId/submit', async (c) => {
  const { registrationId, ...answer } = await readBody(c)
  const seat = needSeat(c)
  if (!seat.isTextWorks) throw new Refusal('限时答题请整卷提交')
  handIn(seat, registrationId, [answer])
  return c.json(success())
})
