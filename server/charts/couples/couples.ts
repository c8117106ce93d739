import { memberId, poetId, readerId } from '@server/base/accounts'
import { addPersonalData } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import type { Parameters } from '@server/charts/engines/parameters'
import type { CoupleStatus } from '@/charts/couple/couple'

export interface Party {
  userId: string
  /** What their bazi record was cast from. It is never sent to the other. */
  birth: Parameters
  /** They have deleted the chart; the other keeps it. */
  hasLeft?: boolean
}

export interface Couple {
  id: string
  token: string
  initiator: Party
  partner?: Party
  isRejected?: boolean
  requestId?: string
  createdAt: string
}

const inviteDays = 7

const reader = {
  userId: readerId,
  birth: { gender: '女', year: 1995, month: 5, day: 20, hour: 9, minute: 30 },
}

export const couples = keep((): Couple[] => [
  {
    id: '1',
    token: 'invite-1',
    initiator: { ...reader },
    partner: {
      userId: memberId,
      birth: { gender: '男', year: 1992, month: 8, day: 16, hour: 10, minute: 30 },
    },
    createdAt: daysAgo(12),
  },
  {
    id: '2',
    token: 'invite-2',
    initiator: {
      userId: poetId,
      birth: { gender: '女', year: 1988, month: 10, day: 3, hour: 21, minute: 0 },
    },
    createdAt: daysAgo(1),
  },
  { id: '3', token: 'invite-3', initiator: { ...reader }, createdAt: daysAgo(30) },
])

export function statusOf({ partner, isRejected, createdAt }: Couple): CoupleStatus {
  if (partner) return 'AUTHORIZED'
  if (isRejected) return 'REJECTED'
  return createdAt < daysAgo(inviteDays) ? 'EXPIRED' : 'PENDING_INVITE'
}

export const findParty = ({ initiator, partner }: Couple, userId: string) =>
  [initiator, partner].find((party) => party?.userId === userId)

addPersonalData('profile', 'couples', {
  read: (userId) =>
    couples.records.flatMap((couple) => {
      const own = findParty(couple, userId)
      return own
        ? { id: couple.id, status: statusOf(couple), birth: own.birth, createdAt: couple.createdAt }
        : []
    }),
  // The report is drawn from both births, and goes with either.
  erase(userId) {
    couples.records = couples.records.filter((couple) => !findParty(couple, userId))
  },
})
