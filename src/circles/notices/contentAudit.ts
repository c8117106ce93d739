import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson } from '@/core/server/requestClient'
import { type Sent, toId, toNumber } from '@/core/server/sent'

export const auditStatuses = {
  PENDING: { label: '审核中', tone: 'info' },
  APPROVED: { label: '已通过', tone: 'success' },
  REJECTED: { label: '已驳回', tone: 'danger' },
}

export const contentTypeLabels: Partial<Record<string, string>> = {
  ARTICLE: '文章',
  COURSE: '课程',
  VIDEO: '短视频',
  LIVE: '直播',
  POST: '帖子',
}

/** The platform's review of something that the person has opened to everybody. */
export interface ContentAudit {
  id: string
  contentType: string
  contentTitle: string
  finalStatus: keyof typeof auditStatuses
  rejectReason: string
  createdAt: string
}

function toContentAudit(raw: Sent<ContentAudit>): ContentAudit {
  const status = raw.finalStatus?.toUpperCase()
  return {
    id: toId(raw.id),
    contentType: raw.contentType ?? '',
    contentTitle: raw.contentTitle ?? '',
    finalStatus: status === 'APPROVED' || status === 'REJECTED' ? status : 'PENDING',
    rejectReason: raw.rejectReason ?? '',
    createdAt: raw.createdAt ?? '',
  }
}

export async function fetchMyContentAudits(finalStatus: string, page: number, pageSize: number) {
  const address = path`/audit/content-audits/mine?finalStatus=${finalStatus}&page=${page}&pageSize=${pageSize}`
  const answer = await getJson<Sent<{ total: number }> | null>(address)
  const items = listIn<ContentAudit>(answer, 'records').map(toContentAudit)
  return { items, total: toNumber(answer?.total) || items.length }
}
