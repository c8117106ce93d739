import { describePerson } from '@server/base/accounts'
import { seededRandom } from '@server/base/seededRandom'
import { podiumStatuses, type RankingEntry } from '@/competitions/results'
import { isPast, statusOf } from './competitions'
import { isScored, sumOf } from './marking'
import type { Contest, HandIn, Round } from './records'

// Rankings have no records: they follow from the papers that are scored.

export const sortPapers = (papers: HandIn[]) =>
  papers.toSorted(
    (one, other) =>
      sumOf(other, 'score') - sumOf(one, 'score') || sumOf(one, 'duration') - sumOf(other, 'duration'),
  )

/** "PENDING" while those who are still writing can change it. */
function outcomeOf(contest: Contest, round: Round, rank: number, score: number): string {
  const isOver = isPast(round.endAt)
  if (isOver && round === contest.rounds.at(-1) && rank <= 3) return podiumStatuses[rank - 1]
  if (round.passMark) return score >= round.passMark ? 'PROMOTED' : 'ELIMINATED'
  if (!isOver) return 'PENDING'
  return rank <= (round.passCount ?? 0) ? 'PROMOTED' : 'ELIMINATED'
}

function certify(entry: RankingEntry): RankingEntry {
  const isDue = !['PENDING', 'ELIMINATED'].includes(entry.status)
  return {
    ...entry,
    certificateUrl: isDue ? `/api/v1/competitions/certificates/${entry.id}/view` : undefined,
  }
}

/** A round that is held in person has no papers: when it is over, the stand-in's judges mark all who were admitted. */
function listScored(contest: Contest, round: Round, papers: HandIn[]): HandIn[] {
  if (!round.event) return papers.filter((paper) => paper.roundId === round.id && isScored(paper))
  if (!isPast(round.endAt)) return []
  return listAdvanced(contest, round, papers).map((userId) => ({
    id: `${round.id}-${userId.slice(-6)}`,
    userId,
    roundId: round.id,
    answers: [{ answer: {}, duration: 0, score: 75 + seededRandom(round.id + userId)(22) }],
  }))
}

/** Who has passed the round before this one. */
export function listAdvanced(contest: Contest, round: Round, papers: HandIn[]): string[] {
  const before = contest.rounds[contest.rounds.indexOf(round) - 1]
  const entries = before ? rankRound(contest, before, papers) : []
  return entries.filter(({ status }) => status === 'PROMOTED').map(({ userId }) => userId)
}

function rankRound(contest: Contest, round: Round, papers: HandIn[]): RankingEntry[] {
  return sortPapers(listScored(contest, round, papers)).map((paper, index) => {
    const { id, userId } = paper
    const { nickname, avatar } = describePerson(userId)
    const [rank, score] = [index + 1, sumOf(paper, 'score')]
    return certify({
      id,
      userId,
      user: { nickname, avatar },
      roundId: round.id,
      rank,
      score,
      status: outcomeOf(contest, round, rank, score),
    })
  })
}

/** Of a finished competition: by the furthest round that each has sat, and their place there. */
export function rankOverall(contest: Contest, papers: HandIn[]): RankingEntry[] {
  if (statusOf(contest) !== 'FINISHED') return []
  const all = contest.rounds.toReversed().flatMap((round) => rankRound(contest, round, papers))
  const hasPassed = (userId: string) =>
    all.some((entry) => entry.userId === userId && entry.status === 'PROMOTED')
  return all
    .filter((entry) => entry === all.find(({ userId }) => userId === entry.userId))
    .map(({ roundId, ...entry }, index) =>
      certify({
        ...entry,
        id: `overall-${entry.id}`,
        rank: index + 1,
        status: podiumStatuses[index] ?? (hasPassed(entry.userId) ? 'PROMOTED' : 'ELIMINATED'),
      }),
    )
}

export const rankAll = (contest: Contest, papers: HandIn[]) => [
  ...contest.rounds.flatMap((round) => rankRound(contest, round, papers)),
  ...rankOverall(contest, papers),
]
