import { Refusal } from '@server/base/answers'
import { classicistId, readerId } from '@server/base/people'
import { findRights, grantRight, hasRight, rights, sowRights } from '@server/base/rights'
import { charts, needChartRecord } from '@server/charts/chartRecords'
import type { Parameters } from '@server/charts/engines/parameters'
import { addOrderKind, findOffer } from '@server/orders/orderKinds'
import { onOrderUndone } from '@server/orders/orders'
import type { ReportType } from '@/charts/reports/chartReport'

export const reportPrice = 29
export const includedVoiceMinutes = 10

export const reportTypeNames: Record<ReportType, string> = {
  general: '综合',
  career: '事业',
  love: '感情',
  wealth: '财运',
  health: '健康',
}

const kind = 'YUNZHU_REPORT'

/** What is bought is one type of report on one record. */
const nameTarget = (reportType: string, recordId: string) => `${recordId}:${reportType}`

/** Who has bought the report on the sample chart. */
export const firstBuyers = [readerId, classicistId]

sowRights(() =>
  firstBuyers.map((userId) => ({
    userId,
    kind,
    targetId: nameTarget('general', '1'),
    refId: `report:${userId}`,
  })),
)

/** By what somebody may have this report; undefined when they may not. */
export function findAccess(userId: string, recordId: string, reportType: string) {
  if (hasRight(userId, kind, nameTarget(reportType, recordId))) return 'purchase'
  return findRights(userId, 'YUNZHU_MEMBER').length ? 'member' : undefined
}

const describeType = (reportType: string) => ({
  title: `云竹报告 · ${findOffer(reportTypeNames, reportType)}`,
  price: reportPrice,
})

function checkPurchase(userId: string, recordId: string, reportType: string): void {
  needChartRecord(recordId, userId)
  if (findAccess(userId, recordId, reportType)) throw new Refusal('你已可以查看这份报告，无需再次购买')
}

const readBirth = (draft: unknown): Parameters => Object(Object(draft).input)

addOrderKind(kind, {
  describe(targetId, user) {
    const colon = targetId.lastIndexOf(':')
    const reportType = targetId.slice(colon + 1)
    checkPurchase(user.id, targetId.slice(0, Math.max(colon, 0)), reportType)
    return describeType(reportType)
  },
  deliver({ userId, targetId, subjectId, id }) {
    grantRight({ userId, kind, targetId: subjectId ? nameTarget(targetId, subjectId) : targetId, refId: id })
    grantRight({
      userId,
      kind: 'VOICE_MINUTES',
      targetId: '',
      quantity: includedVoiceMinutes,
      refId: `${id}:minutes`,
    })
  },
  apple: {
    businessType: kind,
    productType: 'CONSUMABLE',
    describe: describeType,
    nameTarget,
    async checkSubject({ buyerId, targetId, subjectId, draft }) {
      if (subjectId) checkPurchase(buyerId, subjectId, targetId)
      else (await import('@server/charts/casting')).castBazi(readBirth(draft))
    },
    keepDraft(draft, id, userId) {
      charts.records.push({
        id,
        userId,
        tool: 'bazi',
        body: readBirth(draft),
        createdAt: new Date().toISOString(),
      })
    },
  },
})

onOrderUndone(({ id, type }) => {
  if (type === kind)
    rights.records = rights.records.filter(({ refId }) => ![id, `${id}:minutes`].includes(refId))
})
