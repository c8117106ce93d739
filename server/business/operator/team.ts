import { toBeijingTime } from '@server/base/beijingTime'
import {
  listCommissions,
  ofThisMonth,
  sumCommissions,
  sumStation,
} from '@server/business/partners/commissions'
import { countUsedQuota, listTeam, type Operator } from '@server/business/partners/operators'
import { statusOf } from '@server/business/partners/term'
import { isDormant } from '@/business/operator/team'

/** The stations of a team with their figures, this month's best first. */
export const describeTeam = (operator: Operator) =>
  listTeam(operator)
    .map((station) => {
      const { id, name, code, intro, createdAt } = station
      return {
        id,
        name,
        code,
        intro,
        status: statusOf(station),
        createdAt: toBeijingTime(createdAt),
        ...sumStation(station),
      }
    })
    .sort((one, other) => other.monthEarning - one.monthEarning)

export const rankTeam = (operator: Operator) =>
  describeTeam(operator).sort((one, other) => other.totalEarning - one.totalEarning)

export const listTeamMonth = (operator: Operator) => ofThisMonth(listTeam(operator).flatMap(listCommissions))

const healthLevels = [
  [80, 'healthy', '健康·运转良好'],
  [60, 'running', '平稳·持续经营'],
  [40, 'activating', '起步·有待激活'],
  [20, 'warning', '偏弱·需要跟进'],
  [0, 'dormant', '预警·亟待启动'],
] as const

const isInService = ({ status }: { status: string }) => status === 'ACTIVE'

/** Of 100 points, 60 are for stations in service that have earned something this month, 20 for all in service and 20 for the invitations that are used. */
function rateHealth(operator: Operator, team: ReturnType<typeof describeTeam>) {
  const shareOf = (some: unknown[]) => some.length / (team.length || 1)
  const invited = Math.min(1, (countUsedQuota(operator) - 1) / Math.max(1, operator.containQuota - 1))
  const inService = team.filter(isInService)
  const earning = inService.filter((station) => !isDormant(station))
  const score = Math.round(60 * shareOf(earning) + 20 * shareOf(inService) + 20 * invited)
  const [, levelKey, level] = healthLevels.find(([least]) => score >= least)!
  return { score, levelKey, level }
}

export function describeOverview(operator: Operator) {
  const [team, month] = [describeTeam(operator), listTeamMonth(operator)]
  const activeStations = team.filter(isInService).length
  return {
    totalStations: team.length,
    activeStations,
    silentStations: team.length - activeStations,
    monthTeamEarned: sumCommissions(month, 'earned'),
    monthTeamAmount: sumCommissions(month, 'amount'),
    monthTeamOrders: month.length,
    quotaUsed: countUsedQuota(operator),
    quotaTotal: operator.containQuota,
    teamHealth: rateHealth(operator, team),
  }
}
