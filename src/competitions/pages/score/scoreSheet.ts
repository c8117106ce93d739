import { isTextWorkQuestion } from '@/competitions/paper'
import {
  type CompetitionAnswer,
  type CompetitionResults,
  isHonoured,
  isMultiRoundResult,
  overallScore,
  rankingOfRound,
  roundScore,
} from '@/competitions/results'
import { twoDigits } from '@/core/format'

export const isAwaitingReview = ({ score, isCorrect, type }: CompetitionAnswer) =>
  score == null && isCorrect == null && (!type || isTextWorkQuestion(type))

export function formatTimeUsed(seconds: number): string {
  if (seconds <= 0) return '—'
  return seconds < 60 ? `${seconds}″` : `${Math.floor(seconds / 60)}′${twoDigits(seconds % 60)}″`
}

export function describeAnswer(answer: CompetitionAnswer): {
  mark: string
  tone?: string
  scoreText: string
} {
  const { isCorrect, score } = answer
  const points = score == null ? '' : `${score} 分`
  if (isCorrect) return { mark: '✓', tone: 'success', scoreText: points && `+${score}` }
  if (isCorrect === false) return { mark: '✕', tone: 'danger', scoreText: points }
  if (isAwaitingReview(answer)) return { mark: '…', scoreText: '待评审' }
  return points ? { mark: '评', tone: 'gold', scoreText: points } : { mark: '…', scoreText: '' }
}

/** One's own results, of one round or of the whole competition. */
export function buildScoreSheet(results: CompetitionResults, roundId?: string) {
  const answers = results.answers.filter((answer) => !roundId || answer.roundId === roundId)
  const count = (holds: (answer: CompetitionAnswer) => boolean) => answers.filter(holds).length
  const correct = count(({ isCorrect }) => isCorrect === true)
  const wrong = count(({ isCorrect }) => isCorrect === false)
  const awaiting = count(isAwaitingReview)
  const isAllAwaiting = awaiting > 0 && awaiting === answers.length
  const score = roundScore(results, roundId)
  const entry = rankingOfRound(results, roundId)
  const isTotal = !roundId && overallScore(results) !== undefined
  const isSummary = !isTotal && isMultiRoundResult(results, roundId)

  function title() {
    if (roundId) return '本轮成绩'
    if (isTotal) return '赛事总成绩'
    if (isSummary) return '各轮成绩汇总'
    const named = results.registration?.extraData?.roundTitle
    return typeof named === 'string' ? named.trim() : ''
  }

  function caption() {
    if (isAllAwaiting) return '等待评审，无需重复提交'
    if (isSummary) return '各轮累计已评审得分'
    if (isTotal) return '赛事总成绩'
    return awaiting ? '已评审得分' : '总得分'
  }

  return {
    answers,
    correct,
    wrong,
    awaiting,
    isAllAwaiting,
    entry,
    title: title(),
    caption: caption(),
    score: score ?? 0,
    /** Undefined when nothing was judged by a machine. */
    accuracy: correct + wrong ? Math.round((correct * 100) / (correct + wrong)) : undefined,
    timeUsed: formatTimeUsed(answers.reduce((sum, { duration = 0 }) => sum + duration, 0)),
    rankText: entry?.rank ? `${isTotal ? '赛事总榜排名' : '本轮排名'} 第 ${entry.rank} 名` : '',
    mayShare: !awaiting && Boolean(entry?.rank),
    certificateId: entry?.certificateUrl && isHonoured(entry) ? entry.id : undefined,
    isBlank: !answers.length && score === undefined && !entry,
  }
}

export type ScoreSheet = ReturnType<typeof buildScoreSheet>
