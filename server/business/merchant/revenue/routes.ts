import { success } from '@server/base/answers'
import { answerPage } from '@server/business/merchant/office/answerPage'
import { needShop } from '@server/business/merchant/office/shops'
import { Hono } from 'hono'
import { listSettlements, sumRevenue } from './settlements'

export const routes = new Hono()

routes.get('/merchant-backend/revenue', (c) => c.json(success(sumRevenue(needShop(c).shop))))

routes.get('/merchant-backend/settlements', (c) => {
  const status = c.req.query('status')
  const bills = listSettlements(needShop(c).shop).filter((bill) => !status || bill.status === status)
  return answerPage(c, bills, (bill) => bill)
})
