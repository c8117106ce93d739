import { joinRoutes } from '@server/base/joinRoutes'
import { routes as rules } from './ruleRoutes'
import { routes as sanctions } from './sanctionRoutes'

export const routes = joinRoutes(rules, sanctions)
