import { describePerson } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { toBeijingDate, toBeijingTime } from '@server/base/beijingTime'
import { notify } from '@server/base/notify'
import { readBody, readTexts } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { sumCommissions } from '@server/business/partners/commissions'
import { countUsedQuota, listTeam, nameOperator, needOwnOperator } from '@server/business/partners/operators'
import { isActive, statusOf } from '@server/business/partners/term'
import { Hono } from 'hono'
import { needOperatorInService } from './needOperatorInService'
import { describeOverview, describeTeam, listTeamMonth, rankTeam } from './team'

export const routes = new Hono()

routes.get('/station/operator-dashboard/my', (c) => {
  const operator = needOwnOperator(c)
  const { id, level, brandName, containQuota, userId, expireAt } = operator
  return c.json(
    success({
      id,
      level,
      brandName,
      containQuota,
      status: statusOf(operator),
      expireAt: toBeijingTime(expireAt),
      user: describePerson(userId),
      usedQuota: countUsedQuota(operator),
      stationCount: listTeam(operator).length,
      monthEarning: sumCommissions(listTeamMonth(operator), 'mgmtBonus'),
    }),
  )
})

routes.get('/station/operator-dashboard/overview', (c) =>
  c.json(success(describeOverview(needOwnOperator(c)))),
)

routes.get('/station/operator-dashboard/my/stations', (c) =>
  c.json(success(describeTeam(needOwnOperator(c)))),
)

routes.get('/station/operator-dashboard/team-ranking', (c) =>
  c.json(success({ ranking: rankTeam(needOwnOperator(c)).filter(({ status }) => status !== 'PENDING') })),
)

routes.get('/station/operator-dashboard/quota-usage', (c) => {
  const operator = needOwnOperator(c)
  return c.json(success({ used: countUsedQuota(operator), total: operator.containQuota }))
})

routes.get('/station/team/success-cases', (c) => {
  const earning = rankTeam(needOwnOperator(c)).filter(
    ({ status, totalEarning }) => status === 'ACTIVE' && totalEarning,
  )
  return c.json(success({ items: earning.slice(0, 3) }))
})

/** The day on which each station was last reminded. */
const remindedOn = keep(() => new Map<string, string>())

routes.post('/station/operator-dashboard/dormant/remind', async (c) => {
  const operator = needOperatorInService(c)
  const ids = new Set(readTexts((await readBody(c)).stationIds))
  if (!ids.size) throw new Refusal('请选择要提醒的站长')
  const chosen = listTeam(operator).filter(({ id }) => ids.has(id))
  if (chosen.length < ids.size) throw new Refusal('只能提醒自己团队的站长', 403, 403)
  const today = toBeijingDate()
  const due = chosen.filter(({ id }) => remindedOn.records.get(id) !== today)
  for (const station of due) {
    remindedOn.records.set(station.id, today)
    const advice = isActive(station)
      ? '本月还没有收益，不妨换一换主推位，再把海报发给书友。'
      : '目前不在服务期内，开通或续费后即可继续推广。'
    notify(station.userId, {
      type: 'SYSTEM',
      targetType: 'STATION_DESK',
      title: `来自${nameOperator(operator)}的提醒`,
      content: `「${station.name}」${advice}`,
    })
  }
  return c.json(success({ sent: due.length, skipped: chosen.length - due.length }))
})
