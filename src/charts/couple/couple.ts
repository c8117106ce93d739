import { path } from '@/core/server/path'
import { recordReader } from '@/core/server/recordReader'

export type CoupleStatus = 'PENDING_INVITE' | 'AUTHORIZED' | 'REJECTED' | 'EXPIRED'

export const coupleStatusLabels: Record<CoupleStatus, { label: string; tone?: string }> = {
  PENDING_INVITE: { label: '待授权', tone: 'warning' },
  AUTHORIZED: { label: '已合盘', tone: 'success' },
  REJECTED: { label: '已婉拒' },
  EXPIRED: { label: '已过期' },
}

export const coupleRoleLabels = { initiator: '我发起的', partner: '我参与的' }

/** An invitation as its sender gets it. `id` is that of the couple's chart. */
export interface SentInvite {
  id: string
  inviteToken: string
  shareUrl: string
}

/** An invitation as whoever holds its link sees it. */
export interface CoupleInvite {
  status: CoupleStatus
  /** It has run out, whatever the status says. */
  expired: boolean
  initiatorNickname: string
}

/** What both share. It holds nothing of either's birth. */
export interface CoupleChart {
  id: string
  status: CoupleStatus
  initiatorNickname: string
  /** Empty until somebody has accepted, as is the report. */
  partnerNickname: string
  analysisContent: string
}

export interface CoupleChartSummary {
  id: string
  otherNickname: string
  role: keyof typeof coupleRoleLabels
  status: CoupleStatus
  createdAt: string
}

export const toCoupleInvite = recordReader<CoupleInvite>({
  status: 'PENDING_INVITE',
  expired: false,
  initiatorNickname: '',
})

export const toCoupleChart = recordReader<CoupleChart>({
  id: '',
  status: 'PENDING_INVITE',
  initiatorNickname: '',
  partnerNickname: '',
  analysisContent: '',
})

export const toCoupleSummary = recordReader<CoupleChartSummary>({
  id: '',
  otherNickname: '',
  role: 'initiator',
  status: 'PENDING_INVITE',
  createdAt: '',
})

export const invitePage = '/pkg-paipan/couple/invite'
export const myCouplesPage = '/pkg-paipan/couple/mine'
export const buildCouplePath = (id: string) => path`/pkg-paipan/couple/result?id=${id}`

export const coupleDisclaimer = '合婚分析仅供传统文化研究学习，不构成任何婚恋决策建议。'
export const privacyDisclaimer = `${coupleDisclaimer}双方生辰全程加密，互不可见。`

/** The report knows headings and bold words; the bold is left out, and all else stays as it was written. */
export const splitReportParagraphs = (report: string) =>
  report
    .split(/[\r\n]+/)
    .map((line) => line.trim())
    .filter(Boolean)
    .map((line) => {
      const text = line.replace(/^#{1,6}\s+/, '')
      return { isHeading: text !== line, text: text.replaceAll('**', '') }
    })
