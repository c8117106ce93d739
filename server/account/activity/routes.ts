import { joinRoutes } from '@server/base/joinRoutes'
import { routes as marked } from './marked'
import { routes as notifications } from './notifications'
import { routes as ownComments } from './ownComments'

export const routes = joinRoutes(marked, notifications, ownComments)
