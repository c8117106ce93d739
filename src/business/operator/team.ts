import { parsePartnerNumber } from '@/business/partners/partnerNumber'
import { type Amount, formatPartnerDate } from '@/core/format'

/** A station of the operator's team, as the server sends it. */
export interface TeamStationRecord {
  id: string
  name: string
  code: string
  status: string
  intro: string
  createdAt: string
  totalEarning: Amount
  monthEarning: Amount
  /** What the operator has earned on this station. */
  mgmtBonus: Amount
}

export interface TeamHealth {
  score: number
  level: string
  levelKey: string
}

export interface OperatorOverviewRecord {
  /** The commissions of the team's stations. */
  monthTeamEarned?: Amount
  totalStations?: Amount
  activeStations?: Amount
  silentStations?: Amount
  monthTeamAmount?: Amount
  monthTeamOrders?: Amount
  quotaUsed?: Amount
  quotaTotal?: Amount
  teamHealth?: Partial<TeamHealth>
}

export interface PanelMetric {
  label: string
  value: number | string
  unit?: string
}

export function toPanelMetrics(overview: OperatorOverviewRecord): PanelMetric[] {
  const read = (key: keyof OperatorOverviewRecord) => parsePartnerNumber(overview[key])
  return [
    { label: '本月团队佣金', value: read('monthTeamEarned'), unit: '元' },
    { label: '名下站长', value: read('totalStations'), unit: '人' },
    { label: '活跃站长', value: read('activeStations'), unit: '人' },
    { label: '本月成交额', value: read('monthTeamAmount'), unit: '元' },
    { label: '本月订单', value: read('monthTeamOrders'), unit: '单' },
    { label: '名额使用', value: `${read('quotaUsed')}/${read('quotaTotal')}` },
  ]
}

export const toTeamOverview = (overview: OperatorOverviewRecord) => ({
  totalStations: parsePartnerNumber(overview.totalStations),
  activeStations: parsePartnerNumber(overview.activeStations),
  silentStations: parsePartnerNumber(overview.silentStations),
  monthTeamEarned: parsePartnerNumber(overview.monthTeamEarned),
})
export type TeamOverview = ReturnType<typeof toTeamOverview>

export const toTeamHealth = ({ score, level, levelKey }: Partial<TeamHealth>): TeamHealth => ({
  score: parsePartnerNumber(score),
  level: level || '预警·亟待启动',
  levelKey: levelKey || 'dormant',
})

export const isDormant = ({ monthEarning }: { monthEarning: number }) => monthEarning === 0

export function toTeamMember(record: Partial<TeamStationRecord>) {
  const monthEarning = parsePartnerNumber(record.monthEarning)
  return {
    id: String(record.id ?? ''),
    name: record.name || '未命名分站',
    code: record.code || '',
    status: record.status === 'ACTIVE' ? ('active' as const) : ('silent' as const),
    /** The server's word, such as "EXPIRED". */
    service: record.status ?? '',
    totalEarning: parsePartnerNumber(record.totalEarning),
    monthEarning,
    mgmtBonus: parsePartnerNumber(record.mgmtBonus),
    joinDate: formatPartnerDate(record.createdAt),
  }
}
export type TeamMember = ReturnType<typeof toTeamMember>

/** Stations that have joined, and are out of service now. */
export const lapsedStatuses: Partial<Record<string, { label: string; tone?: string }>> = {
  EXPIRED: { label: '已到期' },
  DISABLED: { label: '已停用', tone: 'danger' },
}

export const hasJoined = ({ service }: TeamMember) => service === 'ACTIVE' || service in lapsedStatuses

export function toRankingEntry(record: Partial<TeamStationRecord>, index: number) {
  const { id, name, totalEarning } = toTeamMember(record)
  return { rank: index + 1, userId: id, nickname: name, performance: totalEarning }
}
export type TeamRankingEntry = ReturnType<typeof toRankingEntry>

export function toSuccessCase(record: Partial<TeamStationRecord>) {
  const { id, totalEarning, joinDate } = toTeamMember(record)
  return { id, name: record.name || '', intro: record.intro || '', totalEarning, since: joinDate }
}

/** This month's earnings, the highest first, each with the share of the highest that its bar shows. */
export function analyseTeam(members: TeamMember[]) {
  const income = members.reduce((sum, { monthEarning }) => sum + monthEarning, 0)
  const ranked = members.toSorted((one, other) => other.monthEarning - one.monthEarning)
  const top = Math.max(1, ranked[0]?.monthEarning ?? 0)
  return {
    income,
    average: income / (members.length || 1),
    earning: members.filter(({ monthEarning }) => monthEarning > 0).length,
    ranked: ranked.map((member) => ({
      ...member,
      percent: Math.max(4, Math.round((member.monthEarning / top) * 100)),
    })),
  }
}

export function describeReminding({ sent, skipped }: { sent: number; skipped: number }): string {
  if (!sent) return `${skipped} 位站长今日已提醒`
  return skipped ? `已发送 ${sent} 位，${skipped} 位今日已提醒` : `已向 ${sent} 位站长发送提醒`
}
