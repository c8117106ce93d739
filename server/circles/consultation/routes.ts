import './pastPayments'
import { joinRoutes } from '@server/base/joinRoutes'
import { routes as calls } from './calls'
import { routes as experts } from './experts'
import { routes as questions } from './questionRoutes'

export const routes = joinRoutes(experts, questions, calls)
