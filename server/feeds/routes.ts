import { joinRoutes } from '@server/base/joinRoutes'
import { routes as feeds } from './feeds'
import { routes as searchGuide } from './searchGuide'

export const routes = joinRoutes(feeds, searchGuide)
