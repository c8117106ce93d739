import { formatDateTime } from '@/core/format'
import { recordReader } from '@/core/server/recordReader'

/** A complaint about a thing or a person, and what the platform has made of it. */
export interface ContentReport {
  id: string
  targetType: string
  targetId: string
  /** As `composeReason` writes it. */
  reason: string
  /** "PROCESSED" or "DISMISSED" once it is handled. */
  status: string
  /** A code, a code with ":" and words for the person, or words alone. */
  result?: string | null
  createdAt: string
  processedAt?: string | null
}

export const toContentReport = recordReader<ContentReport>({
  id: '',
  targetType: '',
  targetId: '',
  reason: '',
  status: '',
  createdAt: '',
})

export const reportStates = {
  pending: { label: '核查中', title: '平台正在核查', tone: 'warning', icon: 'clock' },
  processed: { label: '已处理', title: '举报已处理', tone: 'success', icon: 'shield-check' },
  dismissed: { label: '未发现违规', title: '暂未发现违规', tone: undefined, icon: 'info' },
}

export function stateOf({
  status,
  result,
}: Pick<ContentReport, 'status' | 'result'>): keyof typeof reportStates {
  if (status?.toUpperCase() === 'DISMISSED' || result?.startsWith('DISMISS')) return 'dismissed'
  return status?.toUpperCase() === 'PROCESSED' ? 'processed' : 'pending'
}

const targets: Partial<Record<string, { label: string; icon: string }>> = {
  POST: { label: '动态', icon: 'file-text' },
  ARTICLE: { label: '文章', icon: 'file-text' },
  COMMENT: { label: '评论', icon: 'message-circle' },
  CIRCLE: { label: '圈子', icon: 'users' },
  USER: { label: '用户', icon: 'user' },
  COURSE: { label: '课程', icon: 'book-open' },
  PRODUCT: { label: '商品', icon: 'shopping-bag' },
  LIVE: { label: '直播', icon: 'radio' },
  VIDEO: { label: '短视频', icon: 'video' },
}

export const describeTarget = (type = '') =>
  targets[type.toUpperCase()] ?? { label: '内容', icon: 'alert-circle' }

export const composeReason = (label: string, details: string, evidence: string[]): string =>
  `【${label}】${details.trim()}${evidence.length ? `\n[凭证] ${evidence.join(' ')}` : ''}`

/** The addresses of the evidence are for the platform alone. */
export function parseReason(reason = ''): { category: string; detail: string } {
  const [, label, rest] = /^(?:【([^】]*)】)?(.*)$/s.exec(reason.trim()) as string[]
  return { category: label || '其他问题', detail: rest.split(/^\[凭证\]/m)[0].trim() || '未填写补充说明' }
}

const resultTexts = {
  DELETE_CONTENT: '经核查内容存在违规，平台已将相关内容下架。',
  BAN_USER: '经核查存在严重违规，平台已对相关账号采取处置措施。',
  WARN_USER: '平台已提醒相关用户整改，并将持续关注后续行为。',
  DISMISS: '经核查，现有信息暂不足以认定违规。',
}

export function describeResult(report: Pick<ContentReport, 'status' | 'result'>): string {
  const state = stateOf(report)
  if (state === 'pending') return '平台已收到你的举报，正在结合内容、上下文和相关证据进行核查。'
  const result = report.result?.trim() ?? ''
  for (const [code, text] of Object.entries(resultTexts))
    if (`${result}:`.startsWith(`${code}:`)) return result.slice(code.length + 1).trim() || text
  return result || (state === 'dismissed' ? resultTexts.DISMISS : '平台已完成核查与处理。')
}

export const formatReportTime = (time?: string | null) => formatDateTime(time) || '时间未知'

export const shortenId = (id = '', length = 12) => (id.length > length ? `${id.slice(0, length)}…` : id)
