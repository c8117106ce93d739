import type {
  SanctionAppeal,
  SanctionRecord,
  SanctionStatus,
  SanctionType,
} from '@/circles/governance/sanction'
import { formatDateTime } from '@/core/format'

export function nameSanction({ type, createdAt, expiresAt }: SanctionRecord): string {
  if (type !== 'MUTE') return type === 'WARNING' ? '你收到一次警告' : '你已被移出圈子'
  const days = Math.round((Date.parse(expiresAt ?? '') - Date.parse(createdAt)) / 86_400_000)
  return `你已被禁言 ${Number.isNaN(days) ? 0 : Math.max(1, days)} 天`
}

export const isMutedNow = ({ type, status }: SanctionRecord) => type === 'MUTE' && status === 'ACTIVE'

export function describeWhen(sanction: SanctionRecord): string {
  const end =
    isMutedNow(sanction) && sanction.expiresAt ? ` · ${formatDateTime(sanction.expiresAt)} 自动解除` : ''
  return `${sanction.circleName} · ${formatDateTime(sanction.createdAt)}${end}`
}

const endings: Partial<Record<SanctionStatus, Record<SanctionType, string>>> = {
  EXPIRED: { WARNING: '已清零', MUTE: '已解除', REMOVE: '记录在案' },
  LIFTED: { WARNING: '已解除', MUTE: '已提前解除', REMOVE: '禁入已解除' },
}

/** None while it is in force. */
export const describeEnding = ({ status, type }: SanctionRecord) =>
  status === 'REVOKED' ? '已撤销 · 申诉成立' : endings[status]?.[type]

export const explainLadder = ({ type, strikeCount, warningThreshold }: SanctionRecord) =>
  ({
    WARNING: `累计警告 ${strikeCount}/${warningThreshold} 次，满 ${warningThreshold} 次将自动升级为禁言。警告记录 90 天后自动清零，期间保持良好记录即可。`,
    MUTE: '禁言期满自动恢复发言 · 若禁言期内再次违规，圈主可按阶梯移出圈子（付费圈按退款规则结算，费用不没收）。',
    REMOVE: '付费成员剩余费用按圈子退款规则结算（不没收），可在「我的圈子退款」入口申请。',
  })[type]

export function describeAppeal({ status, createdAt, resolution }: SanctionAppeal) {
  if (status === 'PENDING')
    return {
      icon: 'clock',
      tone: 'info',
      text: `申诉已提交（${formatDateTime(createdAt)}）· 平台仲裁复核中，预计 48 小时内答复`,
    }
  const why = resolution ? ` · 仲裁说明：${resolution}` : ''
  return status === 'UPHELD'
    ? { icon: 'check-circle', tone: 'success', text: `申诉成立 · 处理已撤销并清除记录${why}` }
    : { icon: 'x-circle', tone: 'danger', text: `申诉未通过 · 处理维持${why}` }
}
