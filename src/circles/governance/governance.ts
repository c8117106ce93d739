import type { Sent } from '@/core/server/sent'

/** What an owner sets. */
export interface GovernanceSettings {
  requireRuleAck: boolean
  /** So many warnings become a mute. */
  warningThreshold: number
  muteDays: number
  removeBanRejoin: boolean
  newMemberReviewEnabled: boolean
  sensitiveWordsEnabled: boolean
  sensitiveWords: string[]
  /** Between two posts of one member; 0 for no limit. */
  postIntervalSeconds: number
  reportAutoHideEnabled: boolean
}

/** The settings, and the figures that the platform fixes. */
export interface GovernanceConfig extends GovernanceSettings {
  warningResetDays: number
  newMemberReviewDays: number
  reportAutoHideThreshold: number
}

export const governanceLadderChoices = {
  warningThreshold: [1, 2, 3, 5, 10],
  muteDays: [1, 3, 7, 30],
  removeBanRejoin: [true, false],
  postIntervalSeconds: [0, 60, 300, 600, 1800],
}

export const mostSensitiveWords = 200
export const ruleLength = { least: 2, most: 200 }

export const toGovernanceConfig = (raw?: Sent<GovernanceConfig> | null): GovernanceConfig => ({
  requireRuleAck: Boolean(raw?.requireRuleAck),
  warningThreshold: raw?.warningThreshold ?? 3,
  muteDays: raw?.muteDays ?? 7,
  removeBanRejoin: raw?.removeBanRejoin !== false,
  newMemberReviewEnabled: Boolean(raw?.newMemberReviewEnabled),
  sensitiveWordsEnabled: Boolean(raw?.sensitiveWordsEnabled),
  sensitiveWords: raw?.sensitiveWords ?? [],
  postIntervalSeconds: raw?.postIntervalSeconds ?? 0,
  reportAutoHideEnabled: Boolean(raw?.reportAutoHideEnabled),
  warningResetDays: raw?.warningResetDays ?? 90,
  newMemberReviewDays: raw?.newMemberReviewDays ?? 7,
  reportAutoHideThreshold: raw?.reportAutoHideThreshold ?? 3,
})

export function toSettings(config: GovernanceConfig): GovernanceSettings {
  const { warningResetDays, newMemberReviewDays, reportAutoHideThreshold, ...settings } = config
  return settings
}

export function describeInterval(seconds: number): string {
  if (!seconds) return '未限制'
  return seconds % 60 ? `${seconds} 秒/条` : `${seconds / 60} 分钟/条`
}

export const splitWords = (text: string) => text.split(/[,，、;；\s]+/).filter(Boolean)

export type TemplateOutcome = Sent<{ created: number; updated: number; skipped: number }>

export function describeTemplateOutcome({ created, updated, skipped }: TemplateOutcome): string {
  const parts = [
    created && `新增 ${created} 条`,
    updated && `同步 ${updated} 条`,
    skipped && `跳过 ${skipped} 条手改`,
  ]
  return parts.filter(Boolean).join('·') || '已是最新模板'
}
