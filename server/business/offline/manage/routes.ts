import { joinRoutes } from '@server/base/joinRoutes'
import { routes as checkIn } from './checkIn'
import { routes as events } from './events'
import { routes as goods } from './goods'
import { routes as scheduling } from './scheduling'
import { routes as takings } from './takings'
import { routes as teaching } from './teaching'
import { routes as workbench } from './workbench'

export const routes = joinRoutes(workbench, checkIn, scheduling, events, goods, teaching, takings)
