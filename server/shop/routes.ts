import { joinRoutes } from '@server/base/joinRoutes'
import { routes as cart } from './cart'
import { routes as checkout } from './checkout'
import { routes as coupons } from './coupons'
import { routes as products } from './products'
import { routes as promotions } from './promotions'

export const routes = joinRoutes(cart, checkout, coupons, products, promotions)
