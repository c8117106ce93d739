import { joinRoutes } from '@server/base/joinRoutes'
import { routes as aiSearch } from './aiSearch'
import { routes as browsing } from './browsing'
import { routes as joining } from './joining'
import { routes as joinRequests } from './joinRequests'
import { routes as selling } from './selling'
import { routes as showcase } from './showcase'

export const routes = joinRoutes(aiSearch, browsing, joining, joinRequests, selling, showcase)
