import { joinRoutes } from '@server/base/joinRoutes'
import { routes as purchases } from './purchaseRoutes'
import { routes as stock } from './stockRoutes'

export const routes = joinRoutes(stock, purchases)
