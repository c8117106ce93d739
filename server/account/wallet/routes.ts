import { joinRoutes } from '@server/base/joinRoutes'
import { routes as coins } from './coins'
import { routes as withdrawals } from './withdrawals'

export const routes = joinRoutes(coins, withdrawals)
