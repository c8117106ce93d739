import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { needRequestId, readBody, readText } from '@server/base/readBody'
import { Hono } from 'hono'
import { checkIn, describeCheckIns, describePoints, listPoints, listTasks } from './earning'
import { exchange, listPrizes } from './exchange'

export const routes = new Hono()

routes.get('/users/me/points', (c) => c.json(success(describePoints(needUser(c)))))
routes.get('/users/me/points/tasks', (c) => c.json(success(listTasks(needUser(c)))))
routes.get('/users/me/points/products', (c) => c.json(success(listPrizes())))

routes.get('/users/me/points/records', (c) => {
  const { items, total } = cutPage(c, listPoints(needUser(c)).reverse())
  const lines = items.map((line) => ({ ...line, type: line.amount > 0 ? 'EARN' : 'SPEND' }))
  return c.json(success({ items: lines, total }))
})

routes.post('/users/me/points/exchange', async (c) => {
  const user = needUser(c)
  const body = await readBody(c)
  return c.json(success(exchange(user, readText(body.productId), needRequestId(body))))
})

routes.get('/users/me/checkin/status', (c) => c.json(success(describeCheckIns(needUser(c).id))))
routes.post('/users/me/checkin', (c) => c.json(success(checkIn(needUser(c).id))))
