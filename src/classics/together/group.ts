import { formatDateTime } from '@/core/format'
import { recordReader } from '@/core/server/recordReader'

export type SharedReadingStatus = 'RECRUITING' | 'READING' | 'COMPLETED' | 'EXPIRED'

export const sharedReadingStatusLabels: Record<SharedReadingStatus, { label: string; tone?: string }> = {
  RECRUITING: { label: '招募中', tone: 'warning' },
  READING: { label: '共读中', tone: 'info' },
  COMPLETED: { label: '已达成', tone: 'success' },
  EXPIRED: { label: '已结束' },
}

export interface GroupSettings {
  classicBookId: string
  /** The whole book when left out. */
  targetChapters?: number
  minMembers: number
  maxMembers: number
  durationDays: number
}

export interface SharedReadingCreated {
  groupId?: string
  inviteToken: string
  shareUrl?: string
}

export interface SharedReadingInvite {
  bookTitle: string
  initiatorNickname?: string
  memberCount: number
  minMembers: number
  status: SharedReadingStatus
}

export const toInvite = recordReader<SharedReadingInvite>({
  bookTitle: '',
  memberCount: 0,
  minMembers: 0,
  status: 'EXPIRED',
})

export interface SharedReadingSummary {
  groupId: string
  bookTitle: string
  status: SharedReadingStatus
  memberCount: number
  myCompleted?: boolean
}

export const toGroupSummary = recordReader<SharedReadingSummary>({
  groupId: '',
  bookTitle: '',
  status: 'EXPIRED',
  memberCount: 0,
})

interface Progress {
  completed: boolean
  completedChapters: number
}

export interface SharedReadingMember extends Progress {
  userId: string
  nickname?: string
  avatar?: string
  isLeader?: boolean
}

export interface SharedReadingGroup {
  status: SharedReadingStatus
  book: { id: string; title: string }
  targetChapters: number
  memberCount: number
  minMembers: number
  durationDays?: number
  deadline?: string
  inviteToken?: string
  shareUrl?: string
  iAmMember: boolean
  myProgress?: Progress
  members: SharedReadingMember[]
}

export const toGroup = recordReader<SharedReadingGroup>({
  status: 'EXPIRED',
  book: { id: '', title: '' },
  targetChapters: 0,
  memberCount: 0,
  minMembers: 0,
  iAmMember: false,
  members: [{ userId: '', completed: false, completedChapters: 0 }],
})

export const percentOf = (count: number, whole?: number) =>
  Math.min(100, Math.round((count / (whole || 1)) * 100))

/** Such as "还剩 2 天 · 2025-03-07 09:05"; empty without a deadline that can be read. */
export function describeDeadline(deadline = ''): string {
  const days = Math.ceil((Date.parse(deadline) - Date.now()) / 86_400_000)
  if (Number.isNaN(days)) return ''
  return `${days > 0 ? `还剩 ${days} 天` : '今日截止'} · ${formatDateTime(deadline)}`
}
