import { joinRoutes } from '@server/base/joinRoutes'
import { routes as films } from './films'
import { routes as pictures } from './pictures'

export const routes = joinRoutes(films, pictures)
