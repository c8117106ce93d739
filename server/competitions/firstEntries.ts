import { fellows } from '@server/base/fellows'
import { classicistId, geomancerId, memberId, poetId, practitionerId, readerId } from '@server/base/people'
import { seededRandom } from '@server/base/seededRandom'
import type { Answer } from '@/competitions/paper'
import { competitions, isPast } from './competitions'
import { listQuestions, mark } from './marking'
import type { Question } from './papers/question'
import { sortPapers } from './ranking'
import type { Contest, HandIn, Registration, Round } from './records'

/**
 * Who takes part: how many of the fellows, and those who can sign in, each with the number of their right answers in
 * the rounds that they have sat.
 */
const fields: Record<string, [fellows: number, known?: Record<string, number[]>]> = {
  7101: [23, { [geomancerId]: [9] }],
  7102: [34, { [readerId]: [9], [memberId]: [10, 9], [poetId]: [9] }],
  7103: [11, { [readerId]: [], [poetId]: [] }],
  7104: [18, { [readerId]: [9], [memberId]: [10], [classicistId]: [10], [poetId]: [3] }],
  7105: [26, { [readerId]: [9, 10], [practitionerId]: [10, 9], [geomancerId]: [9, 8], [memberId]: [4] }],
  7106: [7],
  7107: [12],
  7108: [0],
  7109: [9],
  7110: [15, { [practitionerId]: [5], [geomancerId]: [4], [readerId]: [3] }],
}

function listEntrants({ id }: Contest): string[] {
  const [count, known = {}] = fields[id]
  const first = Number(id) * 7
  return [
    ...Object.keys(known),
    ...Array.from({ length: count }, (_, index) => fellows[(first + index) % fellows.length].id),
  ]
}

export const firstRegistrations = (): Registration[] =>
  competitions.records.flatMap((contest) =>
    listEntrants(contest).map((userId, index) => ({
      id: `entry-${contest.id}${userId.slice(-4)}`,
      competitionId: contest.id,
      userId,
      createdAt: new Date(Date.parse(contest.publishedAt) + (index + 1) * 3_000_000).toISOString(),
      inviterId: [6, 17].includes(index) ? readerId : undefined,
    })),
  )

function answerWith(
  { answer: { correctKey, correctKeys, text }, options }: Question,
  isRight: boolean,
): Answer {
  if (correctKey)
    return { selectedKey: isRight ? correctKey : options?.find(({ key }) => key !== correctKey)?.key }
  return correctKeys ? { selectedKeys: correctKeys.slice(isRight ? 0 : 1) } : { text: isRight ? text : '' }
}

function sit(round: Round, userId: string, known?: number): HandIn {
  const draw = seededRandom(round.id + userId)
  const questions = listQuestions(round)
  const count = questions.length
  const right = known ?? Math.floor((count * (2 + draw(4) + draw(3))) / 10)
  const [shift, duration] = [draw(count), known ? 18 + draw(10) : 30 + draw(50)]
  return {
    id: `${round.id}-${userId.slice(-6)}`,
    userId,
    roundId: round.id,
    answers: questions.map((question, index) =>
      mark(question, answerWith(question, (index + shift) % count < right), duration),
    ),
  }
}

function sitRounds(contest: Contest): HandIn[] {
  const known = fields[contest.id][1] ?? {}
  let admitted = listEntrants(contest)
  return contest.rounds.flatMap((round, index) => {
    if (contest.scoringModel !== 'A' || !round.paper || !isPast(round.startAt)) return []
    const sitters = admitted.filter((userId) => !known[userId] || index < known[userId].length)
    const papers = sortPapers(sitters.map((userId) => sit(round, userId, known[userId]?.[index])))
    admitted = papers.slice(0, round.passCount).map(({ userId }) => userId)
    return papers
  })
}

export const firstHandIns = () => competitions.records.flatMap(sitRounds)
