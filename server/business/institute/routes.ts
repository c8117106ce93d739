import { joinRoutes } from '@server/base/joinRoutes'
import { routes as boardGroups } from './boardGroups'
import { routes as contents } from './contents'
import { routes as events } from './events'
import { routes as finance } from './finance'
import { routes as management } from './management'
import { routes as membership } from './membership'
import { routes as roster } from './roster'

export const routes = joinRoutes(boardGroups, contents, events, finance, management, membership, roster)
