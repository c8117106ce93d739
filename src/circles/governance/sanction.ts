import { type Sent, toId, toNumber } from '@/core/server/sent'

export const sanctionTypes = {
  WARNING: { label: '警告', icon: 'alert-triangle', tone: 'warning' },
  MUTE: { label: '禁言', icon: 'ban', tone: 'danger' },
  REMOVE: { label: '移出', icon: 'user-x', tone: 'danger' },
}
export type SanctionType = keyof typeof sanctionTypes

export const sanctionStatusLabels = {
  ACTIVE: '生效中',
  EXPIRED: '已过期',
  LIFTED: '已解除',
  REVOKED: '已撤销',
}
export type SanctionStatus = keyof typeof sanctionStatusLabels

export const appealLength = { least: 5, most: 1000 }

/** Decided by the platform, never by the circle's owner. */
export interface SanctionAppeal {
  status: 'PENDING' | 'UPHELD' | 'REJECTED'
  createdAt: string
  resolution?: string
}

/** A sanction as the member whom it concerns sees it. */
export interface SanctionRecord {
  id: string
  circleId: string
  circleName: string
  type: SanctionType
  status: SanctionStatus
  ruleText?: string
  reason?: string
  /** What the member had written. */
  evidence?: string
  /** The ladder has raised it, not a person. */
  auto: boolean
  strikeCount: number
  warningThreshold: number
  createdAt: string
  /** When a mute ends. */
  expiresAt?: string
  appeal?: SanctionAppeal
  appealable: boolean
}

/** What the circle's log names besides sanctions. */
export const loggedTypes = { ...sanctionTypes, POST: { label: '删帖' } }

/** What was done to a member, as everybody in the circle may see it: without a name. */
export interface GovernanceLogEntry extends Pick<SanctionRecord, 'id' | 'ruleText' | 'auto' | 'createdAt'> {
  type: keyof typeof loggedTypes
  /** One of a sanction's, or the words themselves. */
  status: string
  memberMasked: string
}

export type ViolationRecord = Sent<{ createdAt: string; appealStatus: SanctionAppeal['status'] }>

export const toSanctionRecord = ({ type, status, ...raw }: Sent<SanctionRecord>): SanctionRecord => ({
  id: toId(raw.id),
  circleId: toId(raw.circleId),
  circleName: raw.circleName || '圈子',
  type: type && Object.hasOwn(sanctionTypes, type) ? type : 'WARNING',
  status: status && Object.hasOwn(sanctionStatusLabels, status) ? status : 'ACTIVE',
  ruleText: raw.ruleText ?? undefined,
  reason: raw.reason ?? undefined,
  evidence: raw.evidence ?? undefined,
  auto: Boolean(raw.auto),
  strikeCount: toNumber(raw.strikeCount),
  warningThreshold: toNumber(raw.warningThreshold) || 3,
  createdAt: raw.createdAt ?? '',
  expiresAt: raw.expiresAt ?? undefined,
  appeal: raw.appeal ?? undefined,
  appealable: Boolean(raw.appealable),
})
