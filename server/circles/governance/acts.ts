import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import type { GovernanceLogEntry } from '@/circles/governance/sanction'

/** What a manager has done to a member besides a sanction. The whole circle may read of it. */
interface ManagedAct extends Pick<GovernanceLogEntry, 'id' | 'type' | 'status' | 'createdAt'> {
  circleId: string
  userId: string
}

export const managedActs = keep((): ManagedAct[] => [])

export function noteAct(act: Omit<ManagedAct, 'id' | 'createdAt'>): void {
  managedActs.records.push({ id: crypto.randomUUID(), createdAt: daysAgo(0), ...act })
}

addPersonalData('follows', 'circleActs', ownRecords(managedActs))
