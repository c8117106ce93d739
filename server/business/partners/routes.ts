import { success } from '@server/base/answers'
import { beijingMidnight, toBeijingDate } from '@server/base/beijingTime'
import { Hono } from 'hono'
import { listCommissions, settleDateOf, sumCommissions, sumStation } from './commissions'
import { describeOwnStation } from './describeOwnStation'
import { operatorPlan, stationPlan } from './plans'
import { needOwnStation } from './stations'

export const routes = new Hono()

const day = 86_400_000

routes.get('/station/station-plan', (c) => c.json(success(stationPlan)))

routes.get('/station/operator-plan', (c) => c.json(success(operatorPlan)))

routes.get('/station/my', (c) => c.json(success(describeOwnStation(needOwnStation(c)))))

routes.get('/station/dashboard/overview', (c) => {
  const { monthEarning: monthEarned, monthAmount, monthOrders } = sumStation(needOwnStation(c))
  return c.json(success({ monthEarned, monthAmount, monthOrders }))
})

routes.get('/station/dashboard/settlement-timer', (c) => {
  const waiting = listCommissions(needOwnStation(c)).filter(({ isSettled }) => !isSettled)
  const today = toBeijingDate()
  const thisMonth = `${today.slice(0, 7)}-25`
  const nextSettleDate = today < thisMonth ? thisMonth : settleDateOf(Date.now())
  const remainingDays = (beijingMidnight(nextSettleDate) - beijingMidnight(today)) / day
  return c.json(
    success({ pendingSettlement: sumCommissions(waiting, 'earned'), nextSettleDate, remainingDays }),
  )
})
