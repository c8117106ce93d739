import { type Sent, toList, toNumber } from '@/core/server/sent'

/** One month of the person's check-ins in a circle. */
export interface CheckinCalendar {
  month: string
  /** As the server counts the days. */
  today: string
  checkedToday: boolean
  checkinStreak: number
  totalCheckins: number
  days: { date: string; expGained: number }[]
}

export const toCheckinCalendar = (raw: Sent<CheckinCalendar> | null): CheckinCalendar => ({
  month: raw?.month ?? '',
  today: raw?.today ?? '',
  checkedToday: Boolean(raw?.checkedToday),
  checkinStreak: toNumber(raw?.checkinStreak),
  totalCheckins: toNumber(raw?.totalCheckins),
  days: toList(raw?.days).map(({ date, expGained }) => ({ date, expGained: toNumber(expGained) })),
})

export interface CheckinResult {
  alreadyChecked?: boolean
  message?: string
  expGained?: number
}

interface Ranked {
  userId: string
  rank: number
  level: number
  levelName: string
  checkinStreak: number
}

/** How far the person has come in a circle. */
export interface GrowthSnapshot extends Ranked {
  totalExp: number
  nextLevelMinExp: number
  isMax: boolean
  progressPercent: number
  posts: number
  likes: number
  joinedDays: number
  checkinExp: number
  badgesCount: number
}

type RankedMember = Ranked & { nickname: string; avatar: string }

export interface CircleGrowth {
  me: GrowthSnapshot
  leaderboard: RankedMember[]
  checkinLeaderboard: RankedMember[]
  myCheckinRank: number
}

export interface CircleBadge {
  code: string
  name: string
  icon: string
  desc: string
  rarity: 'common' | 'rare' | 'epic' | 'legendary'
  earned: boolean
  progress: number
  total: number
  gainedAt?: string
}
