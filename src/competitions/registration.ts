import { readTime } from '@/core/format'
import { type Competition, countRegistrations, hasOnlineAnswering } from './competition'

export interface CompetitionRegistration {
  id: string
  userId?: string
  createdAt?: string
  extraData?: { roundTitle?: unknown }
}

export const closureTexts = {
  paid: '付费报名暂未开放',
  format: '本赛事报名暂未开放',
  qualification: '报名资格暂未开放核验',
  full: '报名已满',
  undated: '报名时间待确认',
  over: '报名已截止',
}

/** The first thing that keeps a published competition closed; undefined while one may register. */
export function registrationClosure(
  competition: Competition,
  now: number,
  isOffered = hasOnlineAnswering,
): keyof typeof closureTexts | undefined {
  const { entryFee = 0, minLevel, shareCommitmentRequired, maxParticipants = 0 } = competition
  const deadline = readTime(competition.registrationDeadline)?.ms
  if (entryFee > 0) return 'paid'
  if (!isOffered(competition)) return 'format'
  if (minLevel || shareCommitmentRequired) return 'qualification'
  if (maxParticipants > 0 && countRegistrations(competition) >= maxParticipants) return 'full'
  if (deadline === undefined) return 'undated'
  return now >= deadline ? 'over' : undefined
}
