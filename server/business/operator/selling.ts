import { type Account, grantRole, needAccount } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { daysAgo } from '@server/base/records'
import { plainLook } from '@server/business/partners/firstStations'
import { findOperatorOf, type Operator, operators } from '@server/business/partners/operators'
import { operatorPlan } from '@server/business/partners/plans'
import { findStationOf, type Station, stations } from '@server/business/partners/stations'
import { extendTerm } from '@server/business/partners/term'
import { addOrderKind, findOffer } from '@server/orders/orderKinds'

function addOperator({ id: userId }: Account): Operator {
  const { level, quotaTotal: containQuota } = operatorPlan
  const operator = {
    id: crypto.randomUUID(),
    userId,
    level,
    brandName: '',
    containQuota,
    createdAt: daysAgo(0),
  }
  operators.records.push(operator)
  return operator
}

function addStation({ id: userId, nickname }: Account): Station {
  const id = crypto.randomUUID()
  const code = `MD${id.slice(0, 8).toUpperCase()}`
  const station = { ...plainLook, id, userId, name: `${nickname}的分站`, code, createdAt: daysAgo(0) }
  stations.records.push(station)
  return station
}

/** The plan includes a station of one's own, which is open for at least as long. */
function keepOwnStationOpen(user: Account, until: string): void {
  const station = findStationOf(user.id) ?? addStation(user)
  if (!station.expireAt) station.operatorId = undefined // it takes a place of this plan, not of whoever invited it
  if (!station.expireAt || station.expireAt < until) station.expireAt = until
  grantRole(user, 'STATION_MASTER')
}

addOrderKind('OPERATOR', {
  describe(level, user) {
    const { price, serviceMonths } = findOffer({ [operatorPlan.level]: operatorPlan }, level)
    if (findOperatorOf(user.id)?.isDisabled) throw new Refusal('该资格已被平台停用，请联系平台客服')
    return { title: `一级运营商 · ${serviceMonths} 个月运营服务`, price }
  },
  deliver({ userId, quantity }) {
    const user = needAccount(userId)
    const operator = findOperatorOf(userId) ?? addOperator(user)
    extendTerm(operator, operatorPlan.serviceMonths * quantity)
    grantRole(user, 'OPERATOR')
    keepOwnStationOpen(user, operator.expireAt!)
  },
})
