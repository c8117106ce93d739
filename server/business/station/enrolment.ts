import { findAccount, grantRole, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { toBeijingDate } from '@server/base/beijingTime'
import { notify } from '@server/base/notify'
import { readBody, readText, readWords } from '@server/base/readBody'
import { daysAgo } from '@server/base/records'
import { describeOwnStation } from '@server/business/partners/describeOwnStation'
import { plainLook } from '@server/business/partners/firstStations'
import { findOperator, hasFreePlace, nameOperator, needInviter } from '@server/business/partners/operators'
import { stationPlan } from '@server/business/partners/plans'
import { findStation, findStationByCode, findStationOf, stations } from '@server/business/partners/stations'
import { extendTerm, statusOf } from '@server/business/partners/term'
import { addOrderKind } from '@server/orders/orderKinds'
import { Hono } from 'hono'

export const routes = new Hono()

routes.get('/station/operator-invite/:invitation', (c) =>
  c.json(success({ operatorName: nameOperator(needInviter(c.req.param('invitation'))) })),
)

function readCode(value: unknown, userId: string): string {
  const code = readWords(value, '专属推广码', 30)
  if (!/^[a-z\d]+$/i.test(code)) throw new Refusal('推广码只能使用字母和数字')
  // The app remembers no shorter referrer, so such a station would never earn.
  if (code.length < 4) throw new Refusal('推广码至少 4 位')
  const holder = findStationByCode(code)
  if (holder && holder.userId !== userId) throw new Refusal('该推广码已被使用，请换一个', 409, 409)
  return code
}

/** Sent again before the payment, as after a lost answer, it amends the same station. */
routes.post('/station/apply', async (c) => {
  const user = needUser(c)
  const body = await readBody(c)
  const applied = findStationOf(user.id)
  if (applied && statusOf(applied) !== 'PENDING') throw new Refusal('您已开通分站，无需重复申请', 409, 409)
  const name = readWords(body.name, '分站名称', 50)
  const code = readCode(body.code, user.id)
  const invitation = readText(body.operatorId)
  const inviter = invitation ? needInviter(invitation) : undefined
  // An operator's own station has its own place, outside the team.
  const operatorId = inviter?.userId === user.id ? undefined : inviter?.id
  const fields = { name, code, operatorId }
  const station = applied
    ? Object.assign(applied, fields)
    : { ...plainLook, ...fields, id: crypto.randomUUID(), userId: user.id, createdAt: daysAgo(0) }
  if (!applied) stations.records.push(station)
  return c.json(success(describeOwnStation(station)))
})

addOrderKind('STATION_MASTER', {
  describe(stationId, user) {
    const station = findStationOf(user.id)
    if (station?.id !== stationId) throw new Refusal('只能为自己的分站付款', 403, 403)
    if (station.isDisabled) throw new Refusal('分站已被平台停用，请先联系平台客服')
    return { title: `分站系统租赁费 · ${station.name}`, price: stationPlan.price }
  },
  deliver({ targetId, userId, quantity }) {
    const station = findStation(targetId)
    if (!station) return
    const isNew = !station.expireAt
    const operator = findOperator(station.operatorId)
    const isTeamFull = isNew && operator && !hasFreePlace(operator)
    if (isTeamFull) station.operatorId = undefined
    extendTerm(station, stationPlan.serviceMonths * quantity)
    grantRole(findAccount(userId)!, 'STATION_MASTER')
    notify(userId, {
      type: 'SYSTEM',
      targetType: 'STATION_PANEL',
      title: isNew ? '分站已开通' : '分站已续费',
      content: `「${station.name}」有效期至 ${toBeijingDate(station.expireAt)}。${isTeamFull ? '邀请你的运营商名额已满，分站已自主开通，权益不变。' : ''}`,
    })
  },
})
