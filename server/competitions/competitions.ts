import { Refusal } from '@server/base/answers'
import { keep } from '@server/base/records'
import type { CompetitionRound } from '@/competitions/competition'
import { firstCompetitions } from './firstCompetitions'
import type { Contest, Round } from './records'

export const competitions = keep(firstCompetitions)

export function needCompetition(id: string): Contest {
  const found = competitions.records.find((one) => one.id === id)
  if (!found) throw new Refusal('赛事不存在', 404, 404)
  return found
}

export function needRound(roundId: string): { contest: Contest; round: Round } {
  for (const contest of competitions.records) {
    const round = contest.rounds.find(({ id }) => id === roundId)
    if (round) return { contest, round }
  }
  throw new Refusal('该赛程不存在')
}

export const isPast = (time: string) => Date.parse(time) <= Date.now()

export function statusOfRound({
  startAt,
  endAt,
}: Pick<Round, 'startAt' | 'endAt'>): CompetitionRound['status'] {
  if (isPast(endAt)) return 'FINISHED'
  return isPast(startAt) ? 'IN_PROGRESS' : 'PENDING'
}

/** It stays published while one may register, also when its first round is open already. */
export function statusOf({ rounds, registrationDeadline }: Contest) {
  if (rounds.every(({ endAt }) => isPast(endAt))) return 'FINISHED'
  return isPast(registrationDeadline) && isPast(rounds[0].startAt) ? 'IN_PROGRESS' : 'PUBLISHED'
}

export const finishedAtOf = (contest: Contest) =>
  statusOf(contest) === 'FINISHED' ? contest.rounds.at(-1)?.endAt : undefined

/** Without papers and the code that invites. */
export function describeCompetition(contest: Contest, registrations: number) {
  const { inviteCode, rounds, ...open } = contest
  const enrolment = { startAt: contest.publishedAt, endAt: contest.registrationDeadline }
  const schedule = [
    { id: `${contest.id}-0`, type: 'REGISTRATION', title: '报名', ...enrolment },
    ...rounds.map(({ paper, event, passMark, ...round }) => round),
  ]
  return {
    ...open,
    status: statusOf(contest),
    isInviteOnly: Boolean(inviteCode),
    createdAt: contest.publishedAt,
    finishedAt: finishedAtOf(contest),
    _count: { registrations },
    rounds: schedule.map((round, sortOrder) => ({ ...round, sortOrder, status: statusOfRound(round) })),
  }
}

/** Ends the round that is open, or else opens the next: what the calendar would do in some days. */
export function advance(contest: Contest): void {
  const round = contest.rounds.find(({ endAt }) => !isPast(endAt))
  if (!round) return
  const now = new Date().toISOString()
  round[isPast(round.startAt) ? 'endAt' : 'startAt'] = now
  if (!isPast(contest.registrationDeadline)) contest.registrationDeadline = now
}
