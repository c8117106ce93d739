import { joinRoutes } from '@server/base/joinRoutes'
import { routes as creatorSettings } from './creatorSettings'
import { routes as figures } from './figures'
import { routes as grants } from './grants'
import { routes as publishing } from './publishing'
import { routes as watching } from './watching'

export const routes = joinRoutes(watching, publishing, grants, figures, creatorSettings)
