import { joinRoutes } from '@server/base/joinRoutes'
import { routes as films } from './films'
import { routes as pictures } from './pictures'

import.meta.glob('./kinds/*.ts', { eager: true })

export const routes = joinRoutes(films, pictures)
