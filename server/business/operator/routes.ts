import { joinRoutes } from '@server/base/joinRoutes'
import './advice'
import { routes as desk } from './desk'
import { routes as growth } from './growth'
import { routes as marketing } from './marketing'
import './news'
import './selling'
import { routes as tasks } from './taskRoutes'

export const routes = joinRoutes(desk, tasks, growth, marketing)
