import { daysAgo } from '@server/base/records'
import type { SanctionAppeal, SanctionRecord } from '@/circles/governance/sanction'

export interface Sanction
  extends Pick<
    SanctionRecord,
    | 'id'
    | 'circleId'
    | 'type'
    | 'ruleText'
    | 'reason'
    | 'evidence'
    | 'strikeCount'
    | 'createdAt'
    | 'expiresAt'
  > {
  userId: string
  auto?: boolean
  /** Of a warning: the mute that it has helped to bring about. It counts towards no other. */
  muteId?: string
  /** A mute that has ended early, as one of its warnings was revoked. */
  isLifted?: boolean
  appeal?: SanctionAppeal & { content: string }
}

export type NewSanction = Pick<Sanction, 'circleId' | 'userId' | 'type'> & Partial<Sanction>

export const makeSanction = (given: NewSanction): Sanction => ({
  id: crypto.randomUUID(),
  strikeCount: 1,
  createdAt: daysAgo(0),
  ...given,
})
