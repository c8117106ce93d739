import { joinRoutes } from '@server/base/joinRoutes'
import { routes as follows } from './follows'
import { routes as interactions } from './interactions'
import { routes as marketing } from './marketing'
import './personalData'

export const routes = joinRoutes(follows, interactions, marketing)
