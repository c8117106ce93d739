import { type CompetitionRound, stageLabelOf } from '@/competitions/competition'

const states = { FINISHED: 'done', IN_PROGRESS: 'open', PENDING: 'coming' } as const

/** A round as the funnel and the schedule draw it. */
export function toStage(round: CompetitionRound) {
  const label = stageLabelOf(round)
  return {
    ...round,
    label,
    mark: round.type === 'FINAL' ? '决' : label[0],
    state: states[round.status] ?? 'coming',
  }
}
