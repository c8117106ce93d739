import { joinRoutes } from '@server/base/joinRoutes'
import { routes as assistant } from './assistant'
import { routes as configuration } from './configuration'
import { routes as materials } from './materials'
import { routes as microPages } from './microPages'

export const routes = joinRoutes(assistant, configuration, materials, microPages)
