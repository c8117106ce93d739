import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { needRequestId, readBody, readText } from '@server/base/readBody'
import { Hono } from 'hono'
import { checkIn, describeCheckIns, describePoints, listPoints, listTasks } from './earning'
import { exchange, listPrizes } from './exchange'

export const routes = new Hono()

routes.get('/users/me/points', (c) => c.json(success(describePoints(needUser(c)))))
routes.get('/users/me/points/tasks', (c) => c.json(success(listTasks(needUser(c)))))
routes.get('/users/me/points/products', (c) => c.json(success(listPrizes())))

routes.get('/users/me/points/records', (c) => {
  const lines = listPoints(needUser(c)).reverse()
  return c.json(
    success({ items: lines.map((line) => ({ ...line, type: line.amount > 0 ? 'EARN' : 'SPEND' })) }),
  )
})

routes.post('/users/me/points/exchange', async (c) => {
  const user = needUser(c)
  const body = await readBody(c)
  return c.json(success({ reward: exchange(user, readText(body.productId), needRequestId(body)) }))
})

routes.get('/users/me/checkin/status', (c) => c.json(success(describeCheckIns(needUser(c).id))))
routes.post('/users/me/checkin', (c) => c.json(success(checkIn(needUser(c).id))))
