import { joinRoutes } from '@server/base/joinRoutes'
import { routes as cashier } from './cashier'
import { routes as coins } from './coins'
import { routes as digitalCash } from './digitalCash'
import { routes as digitalCoins } from './digitalCoins'
import { routes as payments } from './payments'

export const routes = joinRoutes(cashier, coins, digitalCash, digitalCoins, payments)
