import { Refusal } from '@server/base/answers'
import { classicistId, readerId } from '@server/base/people'
import { findRights, grantRight, hasRight, rights, sowRights } from '@server/base/rights'
import { type ChartRequest, charts, findSameCharts, needChartRecord } from '@server/charts/chartRecords'
import { readText } from '@server/charts/engines/parameters'
import { addOrderKind, findOffer } from '@server/orders/orderKinds'
import { onOrderUndone } from '@server/orders/orders'
import type { ReportType } from '@/charts/reports/chartReport'
import { findFirstHelp } from '@/content/chat/firstHelp'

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

function readTarget(targetId: string) {
  const colon = targetId.lastIndexOf(':')
  return { recordId: targetId.slice(0, Math.max(colon, 0)), reportType: targetId.slice(colon + 1) }
}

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

export const listPurchases = (userId: string) =>
  findRights(userId, kind).map(({ targetId }) => readTarget(targetId))

/** A chart stays the one that was bought when it is renamed, and when ziwei casts it in another year. */
const incidentals = ['name', 'nowYear']

const findHelp = ({ body }: ChartRequest) => findFirstHelp(readText(body, 'matter'))

/**
 * By what somebody may have this report; undefined when they may not. A purchase holds for the chart, since one that
 * was bought from a draft or as a guest has a record of its own beside the account's.
 */
export function findAccess(userId: string, chart: ChartRequest, reportType: string) {
  if (findHelp(chart)) return 'purchase' // nobody pays to be told where help is
  if (findSameCharts(chart, incidentals).some(({ id }) => hasRight(userId, kind, nameTarget(reportType, id))))
    return 'purchase'
  return findRights(userId, 'YUNZHU_MEMBER').length ? 'member' : undefined
}

const describeType = (reportType: string) => ({
  title: `云竹报告 · ${findOffer(reportTypeNames, reportType)}`,
  price: reportPrice,
})

function checkPurchase(userId: string, recordId: string, reportType: string): void {
  const chart = needChartRecord(recordId, userId)
  const help = findHelp(chart)
  if (help) throw new Refusal(help)
  if (findAccess(userId, chart, reportType)) throw new Refusal('你已可以查看这份报告，无需再次购买')
}

const readDraft = (draft: unknown): ChartRequest => ({ tool: 'bazi', body: Object(Object(draft).input) })

async function checkDraft(userId: string, chart: ChartRequest, reportType: string): Promise<void> {
  const { castBazi } = await import('@server/charts/casting')
  castBazi(chart.body)
  if (findAccess(userId, chart, reportType))
    throw new Refusal('你已可以查看这份报告，无需购买；返回保存此盘后即可打开')
}

addOrderKind(kind, {
  describe(targetId, user) {
    const { recordId, reportType } = readTarget(targetId)
    checkPurchase(user.id, recordId, reportType)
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
      else await checkDraft(buyerId, readDraft(draft), targetId)
    },
    keepDraft(draft, id, userId) {
      charts.records.push({ id, userId, ...readDraft(draft), createdAt: new Date().toISOString() })
    },
  },
})

onOrderUndone(({ id, type }) => {
  if (type === kind)
    rights.records = rights.records.filter(({ refId }) => ![id, `${id}:minutes`].includes(refId))
})
