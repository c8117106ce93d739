import { describePerson, findAccount, hasRole, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { answerPage } from '@server/base/cutPage'
import { Hono } from 'hono'
import { html } from 'hono/html'
import { rankingStatusLabels } from '@/competitions/results'
import type { TalentBadge } from '@/competitions/talent'
import { competitions, finishedAtOf, needCompetition, statusOf } from './competitions'
import { findHandIn, handIns, needRegistration } from './entries'
import { listQuestions } from './marking'
import { rankAll, rankOverall } from './ranking'
import type { Round } from './records'

export const routes = new Hono()

routes.get('/competitions/:id/rankings', (c) => {
  const asked = c.req.query('roundId') || undefined
  const entries = rankAll(needCompetition(c.req.param('id')), handIns.records)
  return answerPage(
    c,
    entries.filter(({ roundId }) => roundId === asked),
  )
})

/** What is right is told with the score, when the answer can be changed no more. */
function describeAnswers(round: Round, userId: string) {
  const questions = listQuestions(round)
  return (findHandIn(round, userId)?.answers ?? []).map(({ answer: userAnswer, ...verdict }, index) => {
    const { id: questionId, type, stem, options, answer, analysis, points } = questions[index]
    const grounds =
      verdict.score === undefined ? {} : { analysis, correctAnswer: points ? undefined : answer }
    return { roundId: round.id, questionId, type, stem, options, userAnswer, ...verdict, ...grounds }
  })
}

routes.get('/competitions/:id/my-results', (c) => {
  const userId = needUser(c).id
  const contest = needCompetition(c.req.param('id'))
  const registration = needRegistration(contest, userId)
  const rankings = rankAll(contest, handIns.records).filter((entry) => entry.userId === userId)
  return c.json(
    success({
      registration: {
        ...registration,
        extraData: { roundTitle: contest.rounds.findLast((round) => findHandIn(round, userId))?.title },
      },
      answers: contest.rounds.flatMap((round) => describeAnswers(round, userId)),
      totalScores: rankings.map(({ roundId, score }) => ({ roundId, totalScore: score })),
      rankings,
    }),
  )
})

routes.get('/competitions/:id/questions/disclosure', (c) => {
  const contest = needCompetition(c.req.param('id'))
  if (statusOf(contest) !== 'FINISHED') throw new Refusal('赛事结束后开放题目公示', 403, 403)
  const questions = contest.rounds.flatMap(listQuestions).map(({ points, ...question }) => question)
  return c.json(success({ competitionId: contest.id, questions }))
})

routes.get('/competitions/certificates/:rankingId/view', (c) => {
  const user = needUser(c)
  for (const contest of competitions.records) {
    const entry = rankAll(contest, handIns.records).find(({ id }) => id === c.req.param('rankingId'))
    if (!entry?.certificateUrl || entry.userId !== user.id) continue
    const page = html`<!doctype html><meta charset="utf-8" /><h1>${contest.title}</h1><p>${user.nickname} · ${rankingStatusLabels[entry.status]} · ${entry.score} 分</p>`
    return c.json(success(Buffer.from(String(page)).toString('base64')))
  }
  throw new Refusal('暂无可查看的证书', 404, 404)
})

const honourPoints: Partial<Record<string, number>> = {
  CHAMPION: 100,
  RUNNER_UP: 60,
  THIRD_PLACE: 40,
  PROMOTED: 10,
}
const pointsForTakingPart = 2

function describeTalent(userId: string, badges: Required<TalentBadge>[]) {
  const { nickname, avatar } = describePerson(userId)
  const account = findAccount(userId)
  const isCertified = Boolean(account?.identityVerified && hasRole(account, 'LECTURER'))
  return {
    userId,
    nickname,
    avatar,
    isCertified,
    verifiedTitle: isCertified ? '认证讲师' : undefined,
    talentScore: badges.reduce((sum, { score }) => sum + score, 0),
    totalWins: badges.filter(({ status }) => status === 'CHAMPION').length,
    totalCompetitions: badges.length,
    bestRank: badges.length ? Math.min(...badges.map(({ rank }) => rank)) : undefined,
    badges,
  }
}

function listTalents() {
  const badges = new Map<string, Required<TalentBadge>[]>()
  for (const contest of competitions.records) {
    const { id: competitionId, title } = contest
    for (const { userId, rank, status } of rankOverall(contest, handIns.records)) {
      const outcome = {
        status: honourPoints[status] ? status : 'PARTICIPANT',
        score: honourPoints[status] ?? pointsForTakingPart,
      }
      badges.set(userId, [
        ...(badges.get(userId) ?? []),
        { competitionId, title, rank, finishedAt: finishedAtOf(contest) ?? '', ...outcome },
      ])
    }
  }
  return [...badges]
    .map(([userId, earned]) => describeTalent(userId, earned))
    .sort(
      (one, other) => other.talentScore - one.talentScore || Number(one.bestRank) - Number(other.bestRank),
    )
    .map((talent, index) => ({ ...talent, position: index + 1 }))
}

routes.get('/competitions/talents', (c) =>
  answerPage(
    c,
    listTalents().map(({ badges, ...talent }) => talent),
  ),
)

routes.get('/competitions/talents/me', (c) => {
  const { id } = needUser(c)
  return c.json(success(listTalents().find(({ userId }) => userId === id) ?? describeTalent(id, [])))
})
