import { joinRoutes } from '@server/base/joinRoutes'
import { routes as config } from './config'
import { routes as health } from './health'
import { routes as system } from './system'
import { routes as uploads } from './uploads'

export const routes = joinRoutes(config, health, system, uploads)
