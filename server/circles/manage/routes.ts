import { joinRoutes } from '@server/base/joinRoutes'
import { routes as announcements } from './announcements'
import { routes as dashboard } from './dashboard'
import { routes as insight } from './insight'
import { routes as invitations } from './invitations'
import { routes as matrix } from './matrix'
import { routes as members } from './members'
import { routes as settings } from './settings'

export const routes = joinRoutes(announcements, dashboard, insight, invitations, matrix, members, settings)
