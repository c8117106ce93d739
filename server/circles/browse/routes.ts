import { joinRoutes } from '@server/base/joinRoutes'
import { routes as browsing } from './browsing'
import { routes as joinRequests } from './joinRequests'
import { routes as selling } from './selling'

export const routes = joinRoutes(browsing, joinRequests, selling)
