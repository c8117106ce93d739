import { success } from '@server/base/answers'
import { Hono } from 'hono'
import { needShop } from './shops'

export const routes = new Hono()

routes.get('/merchant-backend/profile', (c) => {
  const { shop, role: viewerRole } = needShop(c)
  const { shopName, shopLogo, shopIntro, status } = shop
  return c.json(success({ shopName, shopLogo, shopIntro, status, viewerRole }))
})
