import { success } from '@server/base/answers'
import { readWhole } from '@server/base/readBody'
import { needShop } from '@server/business/merchant/office/shops'
import { Hono } from 'hono'
import { assessCredit } from './credit'
import { countContent, measureDays, summarizeShop } from './figures'

export const routes = new Hono()

routes.get('/merchant-backend/dashboard', (c) => c.json(success(summarizeShop(needShop(c).shop.id))))

routes.get('/merchant-backend/content-stats', (c) => c.json(success(countContent(needShop(c).shop.id))))

routes.get('/merchant/my/metrics', (c) =>
  c.json(success(measureDays(needShop(c).shop.id, readWhole(c.req.query('days'), 1, 90) ?? 7))),
)

routes.get('/merchant/my/credit', (c) => c.json(success(assessCredit(needShop(c).shop))))
