import { recordReader } from '@/core/server/recordReader'
import type { Answer, PaperQuestion } from './paper'
import type { CompetitionRegistration } from './registration'

export interface RankingEntry {
  id: string
  userId: string
  user?: { nickname?: string; avatar?: string }
  /** The overall ranking has none. */
  roundId?: string
  rank: number
  score?: number
  status: string
  /** Is there once a certificate has been issued. */
  certificateUrl?: string
}

export interface CompetitionAnswer {
  roundId?: string
  questionId: string
  type?: string
  stem?: string
  options?: PaperQuestion['options']
  /** Absent until it is scored. */
  score?: number | null
  /** Only of what a machine can judge. */
  isCorrect?: boolean | null
  duration?: number
  userAnswer?: Answer
  correctAnswer?: Answer
  analysis?: string
  comment?: string
}

export interface RoundTotalScore {
  /** The score of the whole competition has none. */
  roundId?: string
  totalScore?: number
}

export interface CompetitionResults {
  registration?: CompetitionRegistration
  answers: CompetitionAnswer[]
  totalScores: RoundTotalScore[]
  rankings: RankingEntry[]
}

const blankRanking: RankingEntry = { id: '', userId: '', rank: 0, status: '' }

export const toRankingEntry = recordReader(blankRanking)

export const toResults = recordReader<CompetitionResults>({
  answers: [{ questionId: '' }],
  totalScores: [{}],
  rankings: [blankRanking],
})

export const rankingStatusLabels: Partial<Record<string, string>> = {
  CHAMPION: '冠军',
  RUNNER_UP: '亚军',
  THIRD_PLACE: '季军',
  PROMOTED: '已晋级',
  ELIMINATED: '未晋级',
}

export const podiumStatuses = ['CHAMPION', 'RUNNER_UP', 'THIRD_PLACE']
export const isOnPodium = ({ status }: { status: string }) => podiumStatuses.includes(status)
export const isHonoured = (entry: RankingEntry) => isOnPodium(entry) || entry.status === 'PROMOTED'
export const isEliminated = ({ status }: RankingEntry) => status === 'ELIMINATED'

export const contestantName = ({ user }: RankingEntry) => user?.nickname || '选手'
export const sortByRank = (entries: RankingEntry[]) => entries.toSorted((one, other) => one.rank - other.rank)

export function isMultiRoundResult(results?: CompetitionResults, roundId?: string): boolean {
  if (!results || roundId) return false
  const { answers, totalScores, rankings } = results
  return new Set([...answers, ...totalScores, ...rankings].map((one) => one.roundId).filter(Boolean)).size > 1
}

export function rankingOfRound(results?: CompetitionResults, roundId?: string): RankingEntry | undefined {
  if (roundId) return results?.rankings.find((entry) => entry.roundId === roundId)
  const overall = results?.rankings.find((entry) => !entry.roundId)
  return overall ?? (isMultiRoundResult(results) ? undefined : results?.rankings[0])
}

/** The score that the server states for the competition as a whole. */
export const overallScore = ({ totalScores, rankings }: CompetitionResults) =>
  totalScores.find(({ roundId, totalScore }) => !roundId && Number.isFinite(totalScore))?.totalScore ??
  rankings.find(({ roundId, score }) => !roundId && Number.isFinite(score))?.score

/** Without a round: the overall score, or else the sum of all rounds. */
export function roundScore(results?: CompetitionResults, roundId?: string): number | undefined {
  if (!results) return undefined
  const totals = results.totalScores.filter(
    (one) => Number.isFinite(one.totalScore) && (!roundId || one.roundId === roundId),
  )
  const sum = totals.length ? totals.reduce((sum, { totalScore = 0 }) => sum + totalScore, 0) : undefined
  return roundId ? sum : (overallScore(results) ?? sum)
}

/** The server says in words alone that somebody does not take part. */
export const isNoContestant = (message: string) => /报名|未找到|未参加/.test(message)
