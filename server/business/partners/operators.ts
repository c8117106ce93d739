import { describePerson, needUser, stationMasterId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import type { Context } from 'hono'
import { toInviteCode } from '@/business/partners/inviteCode'
import { firstOperatorId } from './firstStations'
import { operatorPlan } from './plans'
import { stations } from './stations'
import { isActive, type Term } from './term'

export interface Operator extends Term {
  /** A UUID. */
  id: string
  userId: string
  level: string
  brandName: string
  /** Stations, the own one included. */
  containQuota: number
  createdAt: string
}

export const operators = keep((): Operator[] => [
  {
    id: firstOperatorId,
    userId: stationMasterId,
    level: operatorPlan.level,
    brandName: '守拙书友会',
    containQuota: operatorPlan.quotaTotal,
    createdAt: daysAgo(520),
    expireAt: daysAgo(-210),
  },
])
addPersonalData('profile', 'operator', ownRecords(operators))

export const findOperator = (id?: string) => operators.records.find((operator) => operator.id === id)

export const findOperatorOf = (userId: string) =>
  operators.records.find((operator) => operator.userId === userId)

/** The pages know who has not enrolled by exactly these words. */
export function needOwnOperator(c: Context): Operator {
  const operator = findOperatorOf(needUser(c).id)
  if (!operator) throw new Refusal('您还不是运营商', 403, 403)
  return operator
}

export const nameOperator = ({ brandName, userId }: Operator) => brandName || describePerson(userId).nickname

/** Who has come by the operator's invitation, paid or not. The own station is not among them. */
export const listTeam = (operator: Operator) =>
  stations.records.filter(({ operatorId }) => operatorId === operator.id)

/** One place is the operator's own; another is taken when an invited station is first paid for. */
export const countUsedQuota = (operator: Operator) =>
  1 + listTeam(operator).filter(({ expireAt }) => expireAt).length

export const hasFreePlace = (operator: Operator) => countUsedQuota(operator) < operator.containQuota

/** An invitation is the operator's id, from a link, or the code that they hand out. */
export function needInviter(invitation: string): Operator {
  const operator = operators.records.find(
    (one) => one.id === invitation || toInviteCode(one.id) === invitation.toUpperCase(),
  )
  if (!operator) throw new Refusal('运营商邀请码无效', 404, 404)
  if (!isActive(operator)) throw new Refusal('该运营商已暂停服务，邀请已失效')
  if (!hasFreePlace(operator)) throw new Refusal('该运营商的邀请名额已用完')
  return operator
}
