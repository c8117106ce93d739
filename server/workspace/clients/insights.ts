import { beijingNow, toBeijingDate } from '@server/base/beijingTime'
import { daysAgo } from '@server/base/records'
import { type CrmInsights, crmServeTypes, readBirth } from '@/workspace/clients/client'
import { countInTier, listClients, listServeLogs, type ServeLog, sumServices } from './clients'
import { findLichun } from './occasions'

const percent = (part: number, whole: number) => (whole ? Math.round((part / whole) * 100) : 0)
const monthOf = (time: string | Date) => toBeijingDate(time).slice(0, 7)

function describeServices(logs: ServeLog[]): CrmInsights['serve90'] {
  const totalAmount = sumServices(logs)
  const items = Object.entries(crmServeTypes).map(([type, label]) => {
    const own = logs.filter((log) => log.type === type)
    const shares = {
      countPct: percent(own.length, logs.length),
      amountPct: percent(sumServices(own), totalAmount),
    }
    return { type, label, count: own.length, ...shares }
  })
  return {
    totalCount: logs.length,
    totalAmount,
    items: items.filter(({ count }) => count).sort((one, other) => other.count - one.count),
  }
}

/** The days between one day of service and the next, from logs with the newest first. */
function listGaps(logs: ServeLog[]): number[] {
  const days = [...new Set(logs.map(({ servedAt }) => Date.parse(toBeijingDate(servedAt)) / 86_400_000))]
  return days.slice(1).map((day, index) => days[index] - day)
}

function describeRepurchase(logsByClient: ServeLog[][]): CrmInsights['repurchase'] {
  const returning = logsByClient.map(listGaps).filter(({ length }) => length)
  const gaps = returning.flat().sort((one, other) => one - other)
  if (!gaps.length) return null
  const middle = (gaps.length - 1) / 2
  return {
    avgDays: Math.round(gaps.reduce((sum, days) => sum + days) / gaps.length),
    medianDays: Math.round((gaps[Math.floor(middle)] + gaps[Math.ceil(middle)]) / 2),
    sampledClients: returning.length,
  }
}

function advise({ totalClients, radar, serve90, repurchase }: Omit<CrmInsights, 'advice'>): string {
  if (!totalClients) return '还没有客户档案。从最近服务过的一位记起，有了记录，这里才看得出规律。'
  const [first] = serve90.items
  return [
    radar.atRisk && `${radar.atRisk} 位客户三个多月没有往来，先问问上次的事后来如何，不必急着约新的咨询。`,
    radar.dormant && `${radar.dormant} 位已沉睡半年以上，逢节气问候一句即可。`,
    radar.birthdayThisMonth && `本月有 ${radar.birthdayThisMonth} 位过生日，记得道贺。`,
    radar.lichun.isNear && '立春将近，问流年的人会多起来，可以先把日程空出来。',
    first
      ? `近 90 天做得最多的是${first.label}，占次数的 ${first.countPct}%、金额的 ${first.amountPct}%。`
      : '近 90 天没有服务记录，每次服务后记一笔，分层才准。',
    repurchase && `回头客通常隔 ${repurchase.medianDays} 天再来，回访可以赶在这之前。`,
  ]
    .filter(Boolean)
    .join('')
}

export function describeInsights(userId: string): CrmInsights {
  const now = beijingNow()
  const own = listClients(userId)
  const months = [5, 4, 3, 2, 1, 0].map((back) => monthOf(new Date(Date.UTC(now.year, now.month - 1 - back))))
  const logsByClient = own.map((client) =>
    listServeLogs(client).filter(({ servedAt }) => months.includes(monthOf(servedAt))),
  )
  const logs = logsByClient.flat()
  const { due, daysUntil } = findLichun()
  const figures = {
    totalClients: own.length,
    radar: {
      dormant: countInTier(userId, 'DORMANT'),
      atRisk: countInTier(userId, 'AT_RISK'),
      birthdayThisMonth: own.filter(({ birth }) => readBirth(birth)?.month === now.month).length,
      lichun: { date: toBeijingDate(due), daysUntil, isNear: daysUntil <= 30 },
    },
    serve90: describeServices(logs.filter(({ servedAt }) => servedAt > daysAgo(90))),
    monthlyTrend: months.map((month) => ({
      month,
      count: logs.filter(({ servedAt }) => monthOf(servedAt) === month).length,
    })),
    repurchase: describeRepurchase(logsByClient),
  }
  return { ...figures, advice: { text: advise(figures), source: 'rule' } }
}
