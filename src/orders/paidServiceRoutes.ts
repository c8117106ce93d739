import { path } from '@/core/server/path'

/** A conversation that goes on once its minutes are paid. */
export interface VoiceReturn {
  scene?: string
  contextId?: string
  sectionId?: string
}

/** Where a paid service goes on. */
export interface PaidServiceRoute {
  label: string
  path: string
  title: string
}

const reportKinds = ['general', 'career', 'love', 'wealth', 'health']

/** From a record's id, a colon and the kind of report. */
export function buildReportReturnRoute(value: string): string | undefined {
  const colon = value.lastIndexOf(':')
  const kind = value.slice(colon + 1)
  if (colon < 1 || !reportKinds.includes(kind)) return undefined
  return path`/pkg-paipan/bazi/ai-report?recordId=${value.slice(0, colon)}&reportType=${kind}`
}

const buildRecordRoute = (record: string) =>
  record.includes(':') ? buildReportReturnRoute(record) : path`/pkg-paipan/bazi/ai-report?recordId=${record}`

function buildVoiceRoute({ scene = '', contextId = '', sectionId = '' }: VoiceReturn): string | undefined {
  const isKnown = scene === 'report_dialogue' || scene === 'circle_assistant'
  if (!isKnown || !contextId || contextId.length > 128) return undefined
  const section = scene === 'report_dialogue' && sectionId && sectionId.length <= 80
  return (
    path`/pkg-agent/agent/yunzhu-voice?scene=${scene}&contextId=${contextId}` +
    (section ? path`&sectionId=${sectionId}` : '')
  )
}

/** Undefined for orders that are no service, such as goods. */
export function resolvePaidServiceRoute(
  orderType = '',
  targetId = '',
  returnRecordId = '',
  voice: VoiceReturn = {},
): PaidServiceRoute | undefined {
  if (orderType === 'YUNZHU_REPORT') {
    const report = buildReportReturnRoute(targetId)
    return report ? { label: '生成并查看报告', path: report, title: '排盘报告' } : undefined
  }
  if (orderType === 'YUNZHU_MEMBER') {
    const report = returnRecordId && buildRecordRoute(returnRecordId)
    return report
      ? { label: '生成并查看报告', path: report, title: '排盘工具会员' }
      : { label: '查看排盘工具会员', path: '/pkg-agent/agent/yunzhu-member', title: '排盘工具会员' }
  }
  if (orderType === 'VOICE_MINUTES') {
    const conversation = buildVoiceRoute(voice)
    return conversation
      ? { label: '继续语音对话', path: conversation, title: '语音时长' }
      : { label: '查看语音时长', path: '/pkg-agent/agent/yunzhu-voice-topup', title: '语音时长' }
  }
  if (orderType === 'PRACTITIONER_PRO')
    return { label: '返回工作台', path: '/pkg-workspace/index/index', title: '工作台会员' }
  return undefined
}

/** The order after its payment: its page waits for the news, if there is none yet. */
export const orderRoute = (orderId: string) => path`/orders/${orderId}?paymentReturn=1`
