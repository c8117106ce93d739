import { recordReader } from '@/core/server/recordReader'

export interface TalentEntry {
  userId: string
  nickname?: string
  avatar?: string
  talentScore?: number
  position?: number
  isCertified?: boolean
  verifiedTitle?: string
  totalWins?: number
  bestRank?: number
  totalCompetitions?: number
  /** Only of one's own entry. */
  badges?: TalentBadge[]
}

export const toTalent = recordReader<TalentEntry>({ userId: '' })

/** One competition that was finished. */
export interface TalentBadge {
  competitionId: string
  title: string
  status: string
  rank?: number
  /** The honour points that it has earned. */
  score?: number
  finishedAt?: string
}

export interface AnalystTier {
  key: string
  label: string
  min: number
  next?: number
}

export const analystTiers: AnalystTier[] = [
  { key: 'TRAINEE', label: '见习分析师', min: 0, next: 50 },
  { key: 'JUNIOR', label: '初级分析师', min: 50, next: 150 },
  { key: 'INTERMEDIATE', label: '中级分析师', min: 150, next: 400 },
  { key: 'SENIOR', label: '高级分析师', min: 400, next: 800 },
  { key: 'MASTER', label: '资深分析师', min: 800 },
]

export function analystTierOf(points = 0) {
  const info = analystTiers.findLast(({ min }) => min <= points) ?? analystTiers[0]
  const { min, next } = info
  if (next === undefined) return { info, progress: 100, toNext: 0 }
  return { info, progress: Math.round(((points - min) / (next - min)) * 100), toNext: next - points }
}
