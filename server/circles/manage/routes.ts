import { joinRoutes } from '@server/base/joinRoutes'
import { routes as invitations } from './invitations'

export const routes = joinRoutes(invitations)
