import { joinRoutes } from '@server/base/joinRoutes'
import { routes as delivery } from './deliveryRoutes'
import { routes as imports } from './importRoutes'
import { routes as writing } from './writingRoutes'

export const routes = joinRoutes(writing, imports, delivery)
